#include "player/ServerClaim.h"

#include "database/dao/UserPropertiesDao.h"

namespace game {
ServerClaim::ServerClaim(std::string_view event, int64_t eventId, int step)
    : _key(fmt::format("claim_{}_{}_{}", event, eventId, step)) {}

static const std::string Paid = "paid";  // stands in the place of the note, for many months (UserPropertiesDao)

void ServerClaim::Note() const {
  if (!IsPaid()) UserPropertiesDao::Instance().SetValue(_key, true);
}
bool ServerClaim::IsNoted() const {
  return UserPropertiesDao::Instance().HasKey(_key) && !IsPaid();
}
bool ServerClaim::IsPaid() const {
  return UserPropertiesDao::Instance().GetValue<std::string>(_key) == Paid;
}
void ServerClaim::Forget() const {
  if (IsNoted()) UserPropertiesDao::Instance().DeleteValue(_key);
}
bool ServerClaim::TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark,
                           const ClaimRules& rules) const {
  if (!IsNoted()) return false;
  const auto markAsPaid = [&] {
    mark();
    UserPropertiesDao::Instance().SetValue(_key, Paid);
  };
  ClaimService::Instance().ClaimRewards(rewards, markAsPaid, rules);
  return true;
}
}  // namespace game
