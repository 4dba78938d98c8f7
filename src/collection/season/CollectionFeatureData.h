#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "collection/cards/CardCatalogue.h"
#include "levels/session/LevelDependencies.h"
#include "player/RewardData.h"

namespace game {
enum class DuckChestType { Green, Blue, Gold };

// What the server says of a season.
class CollectionFeatureData {
 public:
  explicit CollectionFeatureData(const std::string& json);
  // Whether the server has sent everything that a season relies on. Otherwise it is never played.
  bool IsUsable() const { return _fault.empty(); }
  const std::string& Fault() const { return _fault; }  // for the log

  // The album is filled twice, once in each stage.
  struct Stage {
    int PackDescriptionId = 0;
    std::vector<RewardData> StepRewardData = {};  // for the full album
    std::string RawStepRewardData = {};
    std::vector<RewardData> SetRewardData = {};  // by SetId::Index
  };
  // One kind of cards that may lie in a place of a pack.
  struct CardRandomnessEntry {
    CardRarity Rarity{};
    int Ducks = 0;
    int Weight = 0;
  };
  using Slot = std::vector<CardRandomnessEntry>;
  struct DuckChest {
    int Ducks = 0;
    std::vector<RewardData> Rewards = {};
  };

  static constexpr int StageCount = 2;
  static constexpr int DefaultStartLevel = LevelDependencies::CollectionFallback, DefaultDailyCardSendLimit = 3;

  const Stage& StageAt(int stage) const { return _stages.at(size_t(stage)); }
  // What may lie in each place of a pack, in the order in which they are drawn. A pack that the stage does not have is
  // like the next smaller one.
  std::vector<Slot> SlotsOf(InventoryType pack, int stage) const;
  int CardsIn(InventoryType pack, int stage) const { return int(ContentsOf(pack, stage).size()); }
  // The chance of the best missing card after so many packs without a new one, in percent; 0 for most numbers.
  int BoostRatio(int pityPackCount) const;
  // After how many such packs that card is certain.
  int LastPityPackCount() const { return _boostPolicies.empty() ? 0 : _boostPolicies.back().first; }
  const DuckChest& ChestOf(DuckChestType type) const { return _duckChests.at(size_t(type)); }
  // What the crate of a level brings, by its difficulty from 1 to 3; IsNothing if it brings none.
  RewardData CrateReward(int difficulty) const;
  int StartLevel() const { return _startLevel; }
  int DailyCardSendLimit() const { return _dailyCardSendLimit; }
  const FeatureVariantData& Variant() const { return _variant; }

 private:
  void Check();
  const std::vector<int>& ContentsOf(InventoryType pack, int stage) const;

  std::string _fault;
  FeatureVariantData _variant;
  int _startLevel = DefaultStartLevel, _dailyCardSendLimit = 0;
  std::vector<std::pair<int, int>> _boostPolicies;  // packs without a new card, percent
  std::vector<Stage> _stages;
  std::map<int, std::map<int, std::vector<int>>> _packs;  // by description and type: what lies in each place
  std::map<int, Slot> _contents;
  std::vector<DuckChest> _duckChests;
  std::array<std::vector<RewardData>, 3> _crates;
};
}  // namespace game

template <>
struct engine::EnumNames<game::DuckChestType> {
  static constexpr std::string_view Names[] = {"Green", "Blue", "Gold"};
};
