#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// The colour of the keys.
enum class MarathonEventType { None, Yellow, Red, Green, Blue };

// What the server says of a key challenge: the road of rewards, and how many keys levels hold.
class MarathonEventData {
 public:
  explicit MarathonEventData(const std::string& json);
  bool IsUsable() const;

  MarathonEventType Type() const { return _type; }
  const FeatureVariantData& Variant() const { return _variant; }
  // Steps are counted from 0. Each has a target of its own, above 0.
  int StepCount() const { return int(_targets.size()); }
  int Target(int step) const { return _targets.at(size_t(step)); }
  const RewardData& Reward(int step) const { return _rewards.CurrentRewards().at(size_t(step)).front(); }
  // Some rewards change with the features that the player has.
  void UpdateRewards();

  // The same number always draws the same amount.
  int GetRandomKeyAmount(int random) const;

 private:
  struct KeyAmount {
    int Amount, Weight;
  };
  MarathonEventType _type{};
  FeatureVariantData _variant;
  std::vector<int> _targets;
  ConditionalEventRewardData _rewards;
  std::vector<ConditionalRewardPriority> _priorities;
  std::vector<KeyAmount> _keys;
};
}  // namespace game
