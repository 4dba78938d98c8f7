#include "events/dailybonus/DailyBonusAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"

namespace game {
void GameAnalytics::SendDailyBonusClaimData(int dailyId, const FeatureVariantData& variant,
                                            const std::vector<std::string_view>& rewardTypes,
                                            const std::vector<int>& clicks, const RewardData& reward) {
  Send({.Name = "DailyBonusClaim",
        .Text1 = dailyId,
        .Data = variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData()
                                                 .Add("card_reward_type", rewardTypes)
                                                 .Add("card_user_click", clicks)
                                                 .Add("rewards", RewardsForAnalytics({&reward, 1})))});
}
}  // namespace game
