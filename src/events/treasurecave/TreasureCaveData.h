#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"

namespace game {
// How many opponents may reach the treasure, and how likely that number is compared with the others.
struct TreasureCaveWinnerData {
  int WinnerCount = 0, WinnerWeight = 0;
};

// What differs between groups of players, into which the server sorts them.
struct TreasureCaveSegmentData {
  std::vector<TreasureCaveWinnerData> WinnersCountWeight;
  // One for each step: the share of things that its level lacks; below 0 it has more.
  std::vector<float> ItemChangeRatios;
};

// When the invitation comes back to a player who has seen it and has not joined: with the next start of the game, after
// so many won levels, or after so many begun ones.
enum class TreasureCaveJoinFlowShowBehaviourType { None, Session, Win, Try };
// The first level of a challenge is changed even if the player has tried it before (WelcomeBack), or only if he has not
// (PostPurchase).
enum class TreasureCaveItemChangeType { WelcomeBack, PostPurchase };

// What the server says of a treasure cave.
class TreasureCaveData {
 public:
  // The longest path that the cave has room for.
  static constexpr int MostSteps = 10;

  explicit TreasureCaveData(const std::string& json);
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  int CooldownDurationInMinutes() const { return _cooldownDurationInMinutes; }
  // Levels to win in a row.
  int TotalStepCount() const { return _totalStepCount; }
  // In coins. All who reach the end share it.
  int RewardAmount() const { return _rewardAmount; }
  // How many opponents fail: by the difficulty of a level, from the easiest to the hardest one, and by its step.
  const std::vector<int>& LevelMultipliers() const { return _levelMultipliers; }
  const std::vector<int>& StepEliminationMultipliers() const { return _stepEliminationMultipliers; }
  TreasureCaveItemChangeType ItemChangeType() const { return _itemChangeType; }
  TreasureCaveJoinFlowShowBehaviourType JoinFlowShowBehaviourType() const { return _joinFlowShowBehaviourType; }
  int JoinPopupCounterThreshold() const { return _joinPopupCounterThreshold; }  // levels until the invitation returns
  int ShownJoinPopupCap() const { return _shownJoinPopupCap; }                  // how often it returns at most
  // An empty one if the server has put the player into a segment that it does not describe.
  const TreasureCaveSegmentData& GetSegmentData(int index) const;

 private:
  FeatureVariantData _variant;
  int _cooldownDurationInMinutes = 0, _totalStepCount = 0, _rewardAmount = 0;
  std::vector<int> _levelMultipliers, _stepEliminationMultipliers;
  TreasureCaveItemChangeType _itemChangeType{};
  TreasureCaveJoinFlowShowBehaviourType _joinFlowShowBehaviourType{};
  int _joinPopupCounterThreshold = 0, _shownJoinPopupCap = 0;
  std::vector<TreasureCaveSegmentData> _segments;
};
}  // namespace game
