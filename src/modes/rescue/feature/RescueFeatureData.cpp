/*
 * Turns the JSON configuration of rescue levels into lookups by player level. The constructor
 * reads the one-time levels, the loop levels and the reward rows, and the lookups rely on the
 * order it leaves them in. The rewards that apply depend on the player's conditions, so
 * UpdateRewardData has to run again when these change.
 */
#include "modes/rescue/feature/RescueFeatureData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"

namespace game {
static std::vector<RescueLevelDatum> ReadLevels(const ServerJson& list) {
  std::vector<RescueLevelDatum> levels;
  for (const ServerJson& level : list.Elements())
    levels.push_back({std::max(level["level"].Integer(), 0), level["level_name"].Text()});
  return levels;
}

RescueFeatureData::RescueFeatureData(const std::string& json) {
  const ServerJson data = ServerJson::Parse(json);
  if (data.IsMissing()) return;
  _isAvailable = data["is_available"].Integer() == 1;
  // The clamp bounds the work of those who walk over this many levels and look up each one.
  _downloadThreshold = std::clamp(data["rescue_level_download_threshold"].Integer(), 0, 100);
  _levels = ReadLevels(data["levels"]);
  _loopLevels = ReadLevels(data["loop_levels"]);
  // The lookup takes the first entry as the start of the loop and the last one as its end, so the
  // order has to be by level.
  std::ranges::sort(_loopLevels, {}, &RescueLevelDatum::AppearLevel);
  if (!_loopLevels.empty() && LoopPeriod() <= 0)
    LogManager::LogWarning(LogTag::RescueLevel, "Rescue loop is disabled: non-positive loop period ({}).",
                           LoopPeriod());
  ConditionalEventRewardData::Table rewards;
  for (const ServerJson& row : data["level_rewards"].Elements()) {
    // Each row is added together with its list of rewards, because TryGetReward uses one index for
    // both.
    _rewardRows.push_back(
        {RescueLevelDataUtils::ParseLayoutType(row["layout_type"].Text()), row["from"].Integer(), row["to"].Integer()});
    rewards.push_back(
        {RewardData(InventoryType(row["rewards"]["reward_type"].Integer()), row["rewards"]["amount"].Integer())});
  }
  _rewards = {std::move(rewards),
              ConditionalRewardHelper::DeserializeConditionalRewardDataList(data["conditional_rewards"])};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(data["conditional_reward_priorities"]);
  UpdateRewardData();
}

void RescueFeatureData::UpdateRewardData() {
  _rewards.UpdateRewardData(ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities));
}

// After how many levels the loop repeats: from the last one in `_levels` to the last one of the loop. 0 without a loop.
int RescueFeatureData::LoopPeriod() const {
  // Both lists are read below, and neither the maximum nor the last element exists for an empty
  // one.
  if (_levels.empty() || _loopLevels.empty()) return 0;
  return _loopLevels.back().AppearLevel - std::ranges::max(_levels, {}, &RescueLevelDatum::AppearLevel).AppearLevel;
}

const RescueLevelDatum* RescueFeatureData::TryGetRescueLevelAt(int level) const {
  const auto find = [](const std::vector<RescueLevelDatum>& levels, int at) {
    const auto found = std::ranges::find(levels, at, &RescueLevelDatum::AppearLevel);
    return found == levels.end() ? nullptr : &*found;
  };
  if (!_isAvailable) return nullptr;
  if (const auto* once = find(_levels, level)) return once;
  const int period = LoopPeriod();
  if (period <= 0 || level < _loopLevels[0].AppearLevel) return nullptr;
  const int start = _loopLevels[0].AppearLevel;
  // With a one-time level at 50 and loop levels at 60, 70 and 80, the period is 30. Level 100
  // becomes 60 + 40 % 30 = 70 and has a rescue level; level 95 becomes 65 and has none.
  return find(_loopLevels, start + (level - start) % period);
}

std::optional<RewardData> RescueFeatureData::TryGetReward(RescueLevelLayoutType layout, int level) const {
  for (size_t i = 0; i < _rewardRows.size(); ++i) {
    const RewardRow& row = _rewardRows[i];
    // Both ends of the range belong to the row. The first row that fits decides, even if its
    // reward turns out to be nothing.
    if (row.Layout != layout || level < row.From || level > row.To) continue;
    const auto& rewards = _rewards.CurrentRewards()[i];
    return rewards.empty() || rewards[0].IsNothing() ? std::nullopt : std::optional(rewards[0]);
  }
  LogManager::LogWarning(LogTag::RescueLevel, "Could not found a reward for layout type : {}. Current level : {}.",
                         RescueLevelDataUtils::NameOf(layout), level);
  return {};
}
}  // namespace game
