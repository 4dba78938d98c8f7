/*
 * Parses the server's JSON into lists whose index is the step, and draws key amounts by weight.
 * The constructor does not judge the values; IsUsable tells afterwards whether the colour and the
 * targets will do.
 */
#include "events/marathon/MarathonEventData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
MarathonEventData::MarathonEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _type = MarathonEventType(event["marathon_type"].Integer());
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);

  auto steps = event["steps"].Elements();
  // The position in the lists becomes the step, so the server's step numbers must set the order.
  std::ranges::sort(steps, {}, [](const ServerJson& step) { return step["step"].Integer(); });
  ConditionalEventRewardData::Table rewards;
  for (const ServerJson& step : steps) {
    _targets.push_back(step["target"].Integer());
    rewards.push_back({RewardUtils::DeserializeRewardData(step["reward"])});
  }
  _rewards = {std::move(rewards),
              ConditionalRewardHelper::DeserializeConditionalRewardDataList(event["conditional_rewards"])};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  // Reward reads the current rewards, so they are chosen once before it can be called.
  UpdateRewards();

  for (const ServerJson& key : event["keys"].Elements())
    _keys.push_back({key["amount"].Integer(), key["weight"].Integer()});
  if (_keys.empty()) _keys = {{1, 1}, {2, 4}, {3, 1}, {4, 3}, {5, 2}};
}

bool MarathonEventData::IsUsable() const {
  return _type >= MarathonEventType::Yellow && _type <= MarathonEventType::Blue && !_targets.empty() &&
         std::ranges::all_of(_targets, [](int target) { return target > 0; });
}
void MarathonEventData::UpdateRewards() {
  _rewards.UpdateRewardData(ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities));
}

int MarathonEventData::GetRandomKeyAmount(int random) const {
  int64_t total = 0;
  for (const auto& [amount, weight] : _keys) total += weight;
  int64_t left = total > 0 ? random % total : random;
  // The default weights add up to 11. For random 17 the rest is 6, which falls to 5, 1, 0 and then
  // -3, so the amount is 4. A negative number gives the first amount.
  for (const auto& [amount, weight] : _keys)
    if ((left -= weight) < 0) return amount;
  return _keys.back().Amount;
}
}  // namespace game
