#include "player/ServerClaim.h"

#include <map>

#include "database/dao/UserPropertiesDao.h"

namespace game {
namespace {
// Claims of which no try has ended yet, or only such as have changed nothing: how many are still open, by their keys.
// After a restart nobody knows whether they have arrived.
class FirstTries final : public Service<FirstTries, ServiceScopeType::UserDataScope> {
 public:
  std::map<std::string, int> Open;
};
}  // namespace

ServerClaim::ServerClaim(std::string_view event, int64_t eventId, int step)
    : _key(fmt::format("claim_{}_{}_{}", event, eventId, step)) {}

static const std::string Paid = "paid";  // stands in the place of the note, for many months (UserPropertiesDao)

void ServerClaim::Note() const {
  OnEnded(true);
  if (!IsPaid()) UserPropertiesDao::Instance().SetValue(_key, true);
}
void ServerClaim::Ask() const {
  if (IsPaid() || (IsNoted() && !IsFirstTry())) return;
  if (!IsNoted()) Note();
  ++FirstTries::Instance().Open[_key];
}
bool ServerClaim::IsFirstTry() const {
  const auto* tries = FirstTries::Find();
  return tries && tries->Open.contains(_key);
}
void ServerClaim::OnEnded(bool mayBeGranted) const {
  if (!IsFirstTry()) return;
  auto& open = FirstTries::Instance().Open;
  if (mayBeGranted)
    open.erase(_key);
  else if (--open[_key] == 0)
    Forget();
}
bool ServerClaim::IsNoted() const {
  return UserPropertiesDao::Instance().HasKey(_key) && !IsPaid();
}
bool ServerClaim::IsPaid() const {
  return UserPropertiesDao::Instance().GetValue<std::string>(_key) == Paid;
}
void ServerClaim::Forget() const {
  OnEnded(true);
  if (IsNoted()) UserPropertiesDao::Instance().DeleteValue(_key);
}
bool ServerClaim::TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark,
                           const ClaimRules& rules) const {
  if (IsFirstTry()) Forget();
  if (!IsNoted()) return false;
  const auto markAsPaid = [&] {
    mark();
    UserPropertiesDao::Instance().SetValue(_key, Paid);
  };
  ClaimService::Instance().ClaimRewards(rewards, markAsPaid, rules);
  return true;
}
}  // namespace game
