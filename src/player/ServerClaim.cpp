#include "player/ServerClaim.h"

#include <map>

#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
// What became of each claim's tries, by its key. After a restart nobody knows whether they have arrived.
class ClaimTries final : public Service<ClaimTries, ServiceScopeType::UserDataScope> {
 public:
  struct Tries {
    int Open = 0;               // on their way
    bool MayBeGranted = false;  // one that has ended may have been granted
  };
  std::map<std::string, Tries> Of;
};
}  // namespace

ServerClaim::ServerClaim(std::string_view event, int64_t eventId, int step)
    : _key(fmt::format("claim_{}_{}_{}", event, eventId, step)) {}

static const std::string Paid = "paid";  // stands in the place of the note, for many months (UserPropertiesDao)

void ServerClaim::Note() const {
  ClaimTries::Instance().Of[_key].MayBeGranted = true;
  if (!IsPaid()) UserPropertiesDao::Instance().SetValue(_key, true);
}
void ServerClaim::Ask() const {
  if (IsPaid()) return;
  auto& tries = ClaimTries::Instance().Of[_key];
  if (tries.Open == 0) tries.MayBeGranted = IsNoted();
  ++tries.Open;
  if (!IsNoted()) UserPropertiesDao::Instance().SetValue(_key, true);
}
bool ServerClaim::IsFirstTry() const {
  const auto& tries = ClaimTries::Instance().Of[_key];
  return tries.Open > 0 && !tries.MayBeGranted;
}
void ServerClaim::OnEnded(bool mayBeGranted) const {
  auto& tries = ClaimTries::Instance().Of[_key];
  if (tries.Open == 0) return;
  --tries.Open;
  tries.MayBeGranted |= mayBeGranted;
  if (tries.Open == 0 && !tries.MayBeGranted) Forget();
}
void ServerClaim::OnUnclaimed() const {
  auto& tries = ClaimTries::Instance().Of[_key];
  tries.MayBeGranted = false;
  if (tries.Open == 0) Forget();
}
bool ServerClaim::IsNoted() const {
  return UserPropertiesDao::Instance().HasKey(_key) && !IsPaid();
}
bool ServerClaim::IsPaid() const {
  return UserPropertiesDao::Instance().GetValue<std::string>(_key) == Paid;
}
void ServerClaim::Forget() const {
  ClaimTries::Instance().Of.erase(_key);
  if (!IsNoted()) return;
  LogManager::LogWarning(LogTag::Inventory, "The server has not granted {} to this device.", _key);
  UserPropertiesDao::Instance().DeleteValue(_key);
}
bool ServerClaim::TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark,
                           const ClaimRules& rules) const {
  if (IsFirstTry()) Forget();
  if (!IsNoted()) return false;
  const auto markAsPaid = [&] {
    mark();
    UserPropertiesDao::Instance().SetValue(_key, Paid);
  };
  ClaimRules once = rules;
  once.IsGivenOnce = true;
  ClaimService::Instance().ClaimRewards(rewards, markAsPaid, once);
  return true;
}
}  // namespace game
