#include "events/standings/RankRewards.h"

#include <algorithm>

#include "foundation/texts/FastLocalize.h"

namespace game {
std::vector<RewardData> RewardsOfRank(const ConditionalEventRewardData& ranks, int rank) {
  const auto& all = ranks.CurrentRewards();
  std::vector<RewardData> rewards;
  if (rank >= 1 && size_t(rank) <= all.size())
    std::ranges::copy_if(all[size_t(rank - 1)], std::back_inserter(rewards),
                         [](const RewardData& reward) { return !reward.IsNothing(); });
  return rewards;
}

std::string RankRewardText(int rank) {
  static constexpr const char* terms[] = {"rewards",          "1st_place_reward", "2nd_place_reward",
                                          "3rd_place_reward", "4th_place_reward", "5th_place_reward"};
  return FastLocalize::Get(terms[rank > 0 && size_t(rank) < std::size(terms) ? rank : 0]);
}
}  // namespace game
