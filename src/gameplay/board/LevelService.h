#pragma once
#include <vector>

#include "foundation/scopes/Service.h"
#include "foundation/tasks/StepwiseResult.h"
#include "levels/data/LevelMessages.h"

namespace game {
// Lays out the heap of a level, in layers that hang above the board until the level begins. The same seed gives the
// same heap: how many random numbers are drawn, and in which order, never changes.
class LevelService final : public Service<LevelService, ServiceScopeType::GameplayScope> {
 public:
  using Positions = std::vector<Vec3>;

  // True when every item was made. A resumed level has its event items among the others.
  Routine CreateLevel(const LevelBaseData* baseData, const LevelData* levelData, bool createEventItems,
                      StepwiseResult<bool> successResult);
  // Drops booster items onto the heap.
  void CreateBoosters(int lightningCount, int clockCount);

  // At least that many places, the lowest layer first.
  static Positions CreateRandomPositionsList(int itemCount, float initialY);

 private:
  static void AddLayer(Positions& positions, int columns, int rows, float height);
  static Vec3 ConsumePosition(Positions& positions, bool useRandom);
  static Quat RandomRotation();
  void CreateItem(int itemType, Positions& positions, bool useRandom);
};
}  // namespace game
