#pragma once
#include "analytics/FeatureVariantData.h"
#include "player/RewardData.h"

namespace game::GameAnalytics {
// A step of the key challenge is reached.
void SendKeyChallengeClaimData(int eventId, const FeatureVariantData& variant, int step, const RewardData& reward);
}  // namespace game::GameAnalytics
