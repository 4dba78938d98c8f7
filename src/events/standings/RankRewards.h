#pragma once
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What a rank pays, from 1 on. Other ranks get nothing.
std::vector<RewardData> RewardsOfRank(const ConditionalEventRewardData& ranks, int rank);
}  // namespace game
