#include "player/ServerClaim.h"

#include "database/dao/UserPropertiesDao.h"

namespace game {
ServerClaim::ServerClaim(std::string_view event, int64_t eventId, int step)
    : _key(fmt::format("claim_{}_{}_{}", event, eventId, step)) {}

void ServerClaim::Note() const {
  UserPropertiesDao::Instance().SetValue(_key, true);
}
void ServerClaim::Forget() const {
  UserPropertiesDao::Instance().DeleteValue(_key);
}
std::optional<PackResults> ServerClaim::TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark,
                                                 const ClaimRules& rules) const {
  if (!UserPropertiesDao::Instance().HasKey(_key)) return {};
  const auto markAndForget = [&] {
    mark();
    Forget();
  };
  return ClaimService::Instance().ClaimRewards(rewards, markAndForget, rules);
}
}  // namespace game
