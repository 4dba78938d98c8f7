#pragma once
#include "events/treasurecave/TreasureCaveData.h"

namespace game {
// The treasure cave may make the levels of a challenge lighter or heavier.
class TreasureCaveLevels {
 public:
  // Changes the player's next level as the event wants it for that step.
  static void TryModifyCurrentLevel(const TreasureCaveData& event, int segmentIndex, int step);
  // Puts the player's next level back as it was when the challenge is over.
  static void TryCleanLevelModification(const TreasureCaveData& event);

 private:
  static bool CanModifyLevel(const TreasureCaveData& event);
};
}  // namespace game
