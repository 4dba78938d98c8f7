#pragma once
#include <array>
#include <span>

#include "analytics/Payload.h"
#include "player/RewardData.h"

namespace game {
// How a reward is called in records: "time_booster".
std::string_view GetInventoryItemName(InventoryType type);
// [{"reward_type": "coin", "reward_amount": 100}], in the order of the list.
std::vector<Payload> RewardsForAnalytics(std::span<const RewardData> rewards);
// The base data with the loaded level and these rewards, for all that is claimed.
Payload RewardClaimData(std::span<const RewardData> rewards);
}  // namespace game
