#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "assets/audio/AudioTag.h"
#include "events/rewards/ConditionalRewards.h"
#include "foundation/data/ServerJson.h"

namespace game {
enum class TreeType { Unknown, Main, Side, Reward, MultipleReward };
// What becomes of an item: it is merged, opened for what is in it, or taken for its energy.
enum class MergeItemType { Main, Chest, Energy };
// How far the box around an item is open. An item in a half-open box can only be the target of a merge.
enum class BoxStage { Open, HalfOpen, Closed };

// An item's id says its tree and its level there, which counts from 1: 203 is the third thing of tree 2.
struct MergeEventUtils {
  static constexpr int GetItemId(int treeId, int level) { return treeId * 100 + level; }
  static constexpr int GetTreeId(int itemId) { return itemId / 100; }
  static constexpr int GetItemLevel(int itemId) { return itemId % 100; }
  static MergeItemType GetMergeItemType(TreeType type);
  // The sound of a merge into an item of that level: each is higher than the one before.
  static AudioTag GetMergeAudioTag(int level);
  // From this level on a new item is celebrated at length.
  static constexpr int BasicNewItemFoundFlowThreshold = 7;
};

// A merge event as the server describes it.
class MergeEventData {
 public:
  // An item that comes onto the board. Tables write it as one number: its id and, as the last digit, its box.
  struct Newcomer {
    int ItemId = 0;
    BoxStage Box{};
    bool operator==(const Newcomer&) const = default;
  };
  static constexpr int MainTreeId = 1, MainGeneratorId = 1;
  static constexpr int MaxEnergy = 1'000'000;  // nobody has more, whatever the server says
  // Thrown by the lesson of the board, and by a generator that has no table for the stage.
  static constexpr int FallbackItem = 101;

  explicit MergeEventData(const std::string& json);
  bool IsUsable() const;
  void UpdateRewards();

  const FeatureVariantData& Variant() const { return _variant; }
  const std::string& SetupType() const { return _setupType; }
  int UnlockLevel() const { return _unlockLevel; }
  // The energy that the player begins with. `isWithLesson`: he is about to be shown how everything works.
  int InitialEnergy(bool isWithLesson) const { return isWithLesson ? _tutorialEnergy : _initialEnergy; }
  const std::string& InitialBoard() const { return _initialBoard; }

  // Unknown for a tree that the event does not have.
  TreeType GetTreeType(int treeId) const;
  MergeItemType ItemTypeOf(int itemId) const;
  // 0 for a tree that the event does not have.
  int TreeLength(int treeId) const;
  // The main tree's length: reaching each of its levels pays, and the last one ends the event.
  int StepCount() const { return TreeLength(MainTreeId); }
  bool IsItem(int itemId) const;
  // The highest item of its tree, which cannot be merged any further.
  bool IsTop(int itemId) const;

  // What an item throws onto the board when it is made by a merge, in this order.
  const std::vector<Newcomer>& ThrownBy(int itemId) const;
  // What a generator throws at that stage of the event. `random` gives a number from 0 to below its argument.
  Newcomer Generate(int generatorId, int stage, const std::function<int(int)>& random) const;

  // Empty for a level or item that pays nothing.
  std::vector<RewardData> StepRewards(int level) const;
  std::vector<RewardData> GrandPrize() const;
  std::vector<RewardData> RewardsOf(int itemId) const;
  // The reward for energy that is left at the end. IsNothing if there is too little.
  RewardData ConvertedEnergy(int energy) const;

 private:
  struct Tree {
    TreeType Type{};
    int Length = 0;
    ConditionalEventRewardData Rewards = {};
  };
  static constexpr int MaxWeight = 1'000'000;
  struct Chance {
    Newcomer Item;
    int Weight = 0;
  };
  struct Table {
    int Threshold = 0;  // the highest stage for which it is meant
    std::vector<Chance> Chances = {};
  };
  struct Conversion {
    int Threshold = 0;  // for more energy than this
    RewardData Reward;
  };
  void ReadTree(const ServerJson& tree, TreeType type);
  void ReadGenerator(const ServerJson& generator);
  bool AreGeneratorsUsable() const;

  FeatureVariantData _variant;
  std::string _setupType, _initialBoard;
  int _unlockLevel = 0, _initialEnergy = 0, _tutorialEnergy = 0;
  bool _areTreesWellFormed = true;
  std::map<int, Tree> _trees;
  std::map<int, std::vector<Newcomer>> _thrown;  // by item
  std::map<int, std::vector<Table>> _generators;
  ConditionalEventRewardData _stepRewards, _grandPrize;
  std::vector<ConditionalRewardPriority> _priorities;
  std::vector<Conversion> _conversions;
};
}  // namespace game
