#pragma once
#include <vector>

#include "player/RewardData.h"

namespace game {
class ServerJson;

// Which features a player must have before an event pays him in their things.
enum class RewardConditionType { NonConditional = 0, Collection = 1, Merge = 2, CollectionAndMerge = 3 };

struct ConditionalRewardPriority {
  RewardConditionType ConditionType{};
  int Priority = 0;  // the greatest one wins, of equal ones the first
};

// Other rewards for one place of an event's list: a step, rank or stage.
struct RewardDataConditionalOverrideModel {
  RewardConditionType ConditionType{};
  std::vector<RewardData> Rewards;
  int TargetIndex = -1;  // from 0, while the server counts from 1
  int ChestIndex = 0;    // where a place has several chests
};
using ConditionalOverrides = std::vector<RewardDataConditionalOverrideModel>;

// The rewards of an event, of which some change with what the player can see now.
class ConditionalEventRewardData {
 public:
  using Table = std::vector<std::vector<RewardData>>;  // one list for each place

  ConditionalEventRewardData() = default;
  ConditionalEventRewardData(Table rewards, ConditionalOverrides overrides)
      : _defaultRewards(std::move(rewards)), _overrideModels(std::move(overrides)), _currentRewards(_defaultRewards) {}

  const Table& CurrentRewards() const { return _currentRewards; }
  const ConditionalOverrides& Overrides() const { return _overrideModels; }
  void UpdateRewardData(RewardConditionType condition);

 private:
  Table _defaultRewards;
  ConditionalOverrides _overrideModels;
  Table _currentRewards;
};

class ConditionalRewardHelper {
 public:
  // [{"condition_type": 1, "target_step": 3, "rewards": [...], "chest_type": 0}, ...]
  static ConditionalOverrides DeserializeConditionalRewardDataList(const ServerJson& overrides);
  // The same for places that have one reward each: the first one counts.
  static ConditionalOverrides DeserializeSingleRewards(const ServerJson& overrides);
  // [{"condition_type": 1, "priority": 10}, ...]
  static std::vector<ConditionalRewardPriority> DeserializeConditionalRewardPriorityList(const ServerJson& priorities);

  // Whether the condition is met now. False for a number that the game does not know.
  static bool IsConditionMet(RewardConditionType condition);
  // NonConditional if none is met.
  static RewardConditionType GetHighestPrioritizedConditionType(
      const std::vector<ConditionalRewardPriority>& priorities);
  // For events whose rewards are no plain table: the overrides that hold now.
  static ConditionalOverrides GetHighestPrioritizedRewardData(const std::vector<ConditionalRewardPriority>& priorities,
                                                              const ConditionalOverrides& overrides);
};
}  // namespace game
