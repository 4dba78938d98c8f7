#pragma once
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What a rank pays, from 1 on. Other ranks get nothing.
std::vector<RewardData> RewardsOfRank(const ConditionalEventRewardData& ranks, int rank);
// The text that a dialog shows with the rewards of a rank. The first five ranks have texts of their own.
std::string RankRewardText(int rank);
}  // namespace game
