#include "events/standings/RankRewards.h"

#include <algorithm>

namespace game {
std::vector<RewardData> RewardsOfRank(const ConditionalEventRewardData& ranks, int rank) {
  const auto& all = ranks.CurrentRewards();
  std::vector<RewardData> rewards;
  if (rank >= 1 && size_t(rank) <= all.size())
    std::ranges::copy_if(all[size_t(rank - 1)], std::back_inserter(rewards),
                         [](const RewardData& reward) { return !reward.IsNothing(); });
  return rewards;
}
}  // namespace game
