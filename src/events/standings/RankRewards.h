#pragma once
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What a rank pays, from 1 on. Other ranks get nothing.
std::vector<RewardData> RewardsOfRank(const ConditionalEventRewardData& ranks, int rank);
// What a dialog says of it: the first five ranks have names.
std::string RankRewardText(int rank);
}  // namespace game
