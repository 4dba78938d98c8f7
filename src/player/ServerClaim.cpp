#include "player/ServerClaim.h"

#include "database/dao/UserPropertiesDao.h"

namespace game {
ServerClaim::ServerClaim(std::string_view event, int64_t eventId, int step)
    : _key(fmt::format("claim_{}_{}_{}", event, eventId, step)) {}

// The key says true while the claim is noted, and false for ever when it is paid.
void ServerClaim::Note() const {
  auto& player = UserPropertiesDao::Instance();
  if (!player.HasKey(_key)) player.SetValue(_key, true);
}
bool ServerClaim::IsNoted() const {
  return UserPropertiesDao::Instance().GetValue<bool>(_key, false);
}
bool ServerClaim::IsPaid() const {
  return UserPropertiesDao::Instance().HasKey(_key) && !IsNoted();
}
void ServerClaim::Forget() const {
  if (IsNoted()) UserPropertiesDao::Instance().DeleteValue(_key);
}
std::optional<PackResults> ServerClaim::TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark,
                                                 const ClaimRules& rules) const {
  if (!IsNoted()) return {};
  const auto markAsPaid = [&] {
    mark();
    UserPropertiesDao::Instance().SetValue(_key, false);
  };
  return ClaimService::Instance().ClaimRewards(rewards, markAsPaid, rules);
}
}  // namespace game
