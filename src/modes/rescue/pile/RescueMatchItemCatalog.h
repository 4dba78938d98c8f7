#pragma once
#include <map>
#include <vector>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"
#include "modes/rescue/pile/RescueItemData.h"

namespace game {
struct RescueSpawnCount {
  RescueLevelItemData ItemData;
  int Count;
};
struct RescueRockTypeWeight {
  RescueLevelItemData Data;
  float Weight;

  static float TotalWeight(const std::vector<RescueRockTypeWeight>& entries);
  // `roll` lies between 0 and their total weight. -1 if there are no entries.
  static int PickIndex(const std::vector<RescueRockTypeWeight>& entries, float roll);
};

// What all things of a rescue level look like. Loaded before the level is laid out, and kept for its retries.
class RescueMatchItemCatalog final : public Service<RescueMatchItemCatalog, ServiceScopeType::RescueGameplayScope> {
 public:
  // Ends when all that can be loaded is there; the log tells of what cannot.
  Routine LoadContent(const RescueLevelData* level);

  // The entries of a level file, without those that could not be loaded. Counts are whole matches of three.
  enum class Entries { Items, ItemsToSpawn };
  std::vector<RescueSpawnCount> ResolveItems(const RescueLevelData& level, Entries entries) const;
  std::vector<RescueRockTypeWeight> ResolveRockTypes(const RescueLevelData& level) const;

 private:
  Routine LoadItem(int type);
  void LoadRocks();

  std::map<int, RescueLevelItemData> _items, _rocks;  // by type
};
}  // namespace game
