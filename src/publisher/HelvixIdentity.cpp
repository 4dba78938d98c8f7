#include "publisher/HelvixIdentity.h"

#include "analytics/Payload.h"
#include "engine/device/KeyStore.h"
#include "engine/files/Preferences.h"
#include "foundation/data/ServerJson.h"
#include "player/TimeService.h"
#include "publisher/IsoTime.h"

namespace game {
namespace {
constexpr auto IdentityKey = "HelvixPublishing.HelvixIdentity",
               SdkManagedIdentityKey = "HelvixPublishing.HelvixIdentitySdkManaged";

// Earlier versions stored secrets unsealed; the next change seals them.
constexpr std::string_view SealedMark = "sealed:";
std::string Seal(const std::string& secret) {
  return std::string(SealedMark) + KeyStore::Instance().Seal(secret);
}
std::string Open(const std::string& stored) {
  if (!stored.starts_with(SealedMark)) return stored;
  return KeyStore::Instance().Open(std::string_view(stored).substr(SealedMark.size())).value_or("");
}

void Store(const char* key, const std::optional<HelvixIdentity>& identity) {
  auto& preferences = Preferences::Instance();
  if (!identity) return preferences.Delete(key);
  Payload json;
  json.Add("networkId", identity->NetworkId)
      .Add("appId", identity->AppId)
      .Add("playerId", identity->PlayerId())
      .Add("tokenPlayerId", identity->TokenPlayerId)
      .Add("token", Seal(identity->Token))
      .Add("tokenExpiresAt", ToIsoTime(identity->TokenExpiresAt))
      .Add("isTokenExpired", identity->IsTokenExpired())
      .Add("isSdkManaged", identity->IsSdkManaged);
  if (const auto& credentials = identity->InstallCredentials)
    json.Add("installCredentials", Payload().Add("id", credentials->Id).Add("secret", Seal(credentials->Secret)));
  if (const auto& user = identity->NetworkUser)
    json.Add("networkUser", Payload()
                                .Add("networkId", user->NetworkId)
                                .Add("networkUserId", user->NetworkUserId)
                                .Add("mappedPlayerId", user->MappedPlayerId));
  preferences.SetText(key, json.Text());
}

std::optional<HelvixIdentity> Load(const char* key) {
  const std::string text = Preferences::Instance().Text(key);
  if (text.empty()) return {};
  const ServerJson json = ServerJson::Parse(text);
  HelvixIdentity identity{.NetworkId = json["networkId"].Integer(),
                          .AppId = json["appId"].Text(),
                          .TokenPlayerId = json["tokenPlayerId"].Long(),
                          .Token = Open(json["token"].Text()),
                          .TokenExpiresAt = ParseIsoTime(json["tokenExpiresAt"].Text()).value_or(0),
                          .IsSdkManaged = json["isSdkManaged"].Flag()};
  if (!identity.IsSdkManaged || identity.Token.empty()) return {};
  if (const ServerJson credentials = json["installCredentials"]; !credentials.IsMissing())
    identity.InstallCredentials = {credentials["id"].Long(), Open(credentials["secret"].Text())};
  if (const ServerJson user = json["networkUser"]; !user.IsMissing())
    identity.NetworkUser = {user["networkId"].Integer(), user["networkUserId"].Text(), user["mappedPlayerId"].Long()};
  return identity;
}
}  // namespace

int64_t HelvixIdentity::PlayerId() const {
  return NetworkUser && NetworkUser->MappedPlayerId > 0 ? NetworkUser->MappedPlayerId : TokenPlayerId;
}
bool HelvixIdentity::ExpiresWithin(int64_t seconds) const {
  // By the game server's clock: that of the device may be hours ahead.
  return TokenExpiresAt < TimeService::GetCurrentDateTimeInMilliseconds() + seconds * 1000;
}

HelvixIdentityStore::HelvixIdentityStore() {
  SetIdentity(Load(IdentityKey));
  if (auto managed = Load(SdkManagedIdentityKey)) SetSdkManagedIdentity(std::move(managed));
}

void HelvixIdentityStore::SetIdentity(std::optional<HelvixIdentity> identity) {
  if (identity == _identity) return;
  const auto before = PlayerId();
  _identity = std::move(identity);
  const bool isManaged = _identity && _identity->IsSdkManaged;
  Store(IdentityKey, isManaged ? _identity : std::nullopt);
  if (!_identity) SetSdkManagedIdentity({});
  if (isManaged && !_sdkManagedIdentity) SetSdkManagedIdentity(_identity);
  if (PlayerId() != before) PlayerChanged(before, PlayerId());
}
void HelvixIdentityStore::SetSdkManagedIdentity(std::optional<HelvixIdentity> identity) {
  if (identity && !identity->IsSdkManaged) return;
  if (identity) identity->NetworkUser.reset();
  if (identity == _sdkManagedIdentity) return;
  _sdkManagedIdentity = std::move(identity);
  Store(SdkManagedIdentityKey, _sdkManagedIdentity);
}
}  // namespace game
