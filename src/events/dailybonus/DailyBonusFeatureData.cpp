#include "events/dailybonus/DailyBonusFeatureData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
DailyBonusFeatureData::DailyBonusFeatureData(const std::string& json) {
  const auto document = ServerJson::Parse(json);
  FeatureVariantData = FeatureVariantData::CreateFeatureVariantDataFromJson(document);
  DailyForceShowCap = document["force_show_cap"].Integer();
  for (const ServerJson& tries : document["force_show_level_try_intervals"].Elements())
    ForceShowLevelTryIntervals.push_back(tries.Integer());
  for (const ServerJson& each : document["conditional_data"].Elements()) {
    auto& model = _dailyBonusDataConditionalOverrideModels.emplace_back();
    model.ConditionType = RewardConditionType(each["condition_type"].Integer());
    for (const ServerJson& reward : each["rewards"].Elements())
      model.Rewards.push_back({RewardUtils::DeserializeRewardData(reward), reward["weight"].Integer()});
    std::erase_if(model.Rewards, [](const DailyBonusReward& reward) { return reward.RewardData.IsNothing(); });
  }
  _conditionalRewardPriorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(document["conditional_data_priorities"]);
}

std::vector<DailyBonusReward> DailyBonusFeatureData::CurrentRewards() const {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_conditionalRewardPriorities);
  const auto& models = _dailyBonusDataConditionalOverrideModels;
  const auto model = std::ranges::find(models, condition, &DailyBonusDataConditionalOverrideModel::ConditionType);
  return model == models.end() ? std::vector<DailyBonusReward>() : model->Rewards;
}
}  // namespace game
