#pragma once
#include <string_view>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "player/RewardData.h"

namespace game::GameAnalytics {
// The daily bonus is won. `rewardTypes` tells what lay in each gift, and `clicks` which of them the player has opened,
// in that order.
void SendDailyBonusClaimData(int dailyId, const FeatureVariantData& variant,
                             const std::vector<std::string_view>& rewardTypes, const std::vector<int>& clicks,
                             const RewardData& reward);
}  // namespace game::GameAnalytics
