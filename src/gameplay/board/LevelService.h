#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "foundation/scopes/Service.h"
#include "foundation/tasks/StepwiseResult.h"
#include "levels/data/LevelMessages.h"

namespace game {
class IRandom;

// Lays out the heap of a level, in layers that hang above the board until the level begins. The same seed gives the
// same heap: how many random numbers are drawn, and in which order, never changes.
class LevelService final : public Service<LevelService, ServiceScopeType::GameplayScope> {
 public:
  using Positions = std::vector<Vec3>;

  // `successResult` becomes true when every item was made. A resumed level needs no `createEventItems`: its event items
  // are among the others.
  Routine CreateLevel(const LevelBaseData* baseData, const LevelData* levelData, bool createEventItems,
                      StepwiseResult<bool> successResult);
  // Drops booster items onto the heap.
  void CreateBoosters(int lightningCount, int clockCount);

  struct HangingItem {
    int ItemType;
    Vec3 Position;
    Quat Rotation;
  };
  struct Layout {
    std::vector<HangingItem> Items;
    Positions Extra;  // free places above the heap, for event items
  };
  // `chance` must be the generator that has resolved the level's tags. Without `isAtRandom` the items hang in the order
  // of the level.
  static Layout LayOut(const LevelBaseData& base, const LevelData& level, int levelOfPlayer, bool isAtRandom,
                       IRandom& chance);

 private:
  void CreateItem(int itemType, Positions& positions, bool useRandom);
};
}  // namespace game
