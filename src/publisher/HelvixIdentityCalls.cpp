#include "publisher/HelvixIdentityCalls.h"

#include "foundation/helpers/GrowingPause.h"
#include "publisher/PublisherLog.h"

namespace game {
static void Note(PublisherLogLevel level, const std::string& text,
                 std::source_location place = std::source_location::current()) {
  PublisherLog::Write(level, text, place);
}
using enum PublisherLogLevel;

void HelvixIdentityCalls::Begin(Routine call) {
  if (_call.IsRunning()) Note(Info, "Ignoring the SetHelvixIdentity call as there is a newer call.");
  _call.Stop();
  _call = Routines::Instance().Start(std::move(call));
}
void HelvixIdentityCalls::Reset() {
  _call.Stop();
  _store.SetIdentity({});
  Note(Info, "Identity is reset.");
}

// Several calls may wait for the same new account. Events that are logged meanwhile belong to the new player.
Routine HelvixIdentityCalls::HaveAccount() {
  if (_store.SdkManagedIdentity()) co_return;
  if (!_creation.IsRunning()) _creation = Routines::Instance().Start(CreateAccount());
  while (_creation.IsRunning()) co_await NextFrame();
}
Routine HelvixIdentityCalls::CreateAccount() {
  constexpr double minute = 60, hour = 3600;
  for (int useless = 0;;) {
    const HxisClient::Found found;
    const StepwiseResult<bool> isAnswered;
    co_await _service.CreateAnonymousIdentity(found, isAnswered);
    if (found.Result()) co_return _store.SetSdkManagedIdentity(found.Result());
    Note(Error, "Couldn't create an anonymous identity.");
    // Each answer may be one more account at the publisher.
    co_await RealSeconds(isAnswered.Result() ? GrowingPause(minute, useless++, hour) : minute);
  }
}

Routine HelvixIdentityCalls::SetAnonymous() {
  co_await HaveAccount();
  const auto account = _store.SdkManagedIdentity();
  if (!account) co_return;
  _store.SetIdentity(account);
  Note(Info, fmt::format("Helvix identity is set as anonymous. PlayerId:{}", account->PlayerId()));
}

Routine HelvixIdentityCalls::SetNetworkUser(int networkId, std::string userId) {
  const auto isHis = [&](const std::optional<HelvixIdentity>& identity) {
    return identity && identity->IsSdkManaged && identity->NetworkUser &&
           identity->NetworkUser->NetworkId == networkId && identity->NetworkUser->NetworkUserId == userId;
  };
  if (isHis(_store.Identity())) co_return;
  const StepwiseResult<std::optional<int64_t>> hxid;
  if (networkId > 0 && !userId.empty()) co_await _service.GetHxidMappedToNetworkUserId(networkId, userId, hxid);
  co_await HaveAccount();
  auto account = _store.SdkManagedIdentity();
  if (!account) co_return;
  if (hxid.Result()) {
    account->NetworkUser = {networkId, userId, *hxid.Result()};
    Note(Info, fmt::format("Helvix identity is set with network user. NetworkUser:'{0}:{1}' PlayerId:{2}", networkId,
                           userId, *hxid.Result()));
  } else {
    // Without a number the new player stays anonymous, but he must not go on as the player before him.
    Note(Error, "Couldn't get the hxid mapped to the networkUserId.");
  }
  _store.SetIdentity(account);
}

Routine HelvixIdentityCalls::SetToken(std::string token, int64_t hxid) {
  const HxisClient::Found found;
  co_await _service.GetIdentityForToken(token, found);
  if (auto identity = found.Result()) {
    if (hxid > 0) identity->NetworkUser = {0, "", hxid};
    _store.SetIdentity(identity);
    Note(Info,
         hxid > 0 ? "Helvix identity is set with a token and a mapped hxid." : "Helvix identity is set with a token.");
  } else {
    Note(Error, "Couldn't get a valid identity for the token.");
    if (!_store.Identity()) co_await SetAnonymous();
  }
}

void HelvixIdentityCalls::RenewToken() {
  const auto& account = _store.SdkManagedIdentity();
  if (account && account->InstallCredentials && !_renewal.IsRunning())
    _renewal = Routines::Instance().Start(Renew(*account));
}
// The kit's own account gets the new token as well, since the next player begins with a copy of it.
Routine HelvixIdentityCalls::Renew(HelvixIdentity account) {
  const HxisClient::Found found;
  co_await _service.RefreshToken(account.Token, *account.InstallCredentials, found);
  if (!found.Result()) co_return Note(Warning, "Couldn't refresh the Helvix service token.");
  _store.SetSdkManagedIdentity(found.Result());
  const auto& present = _store.Identity();
  if (!present || !present->IsSdkManaged) co_return;
  auto renewed = found.Result();
  renewed->NetworkUser = present->NetworkUser;
  _store.SetIdentity(renewed);
}
}  // namespace game
