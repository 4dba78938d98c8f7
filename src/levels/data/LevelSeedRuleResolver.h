#pragma once
#include "levels/data/LevelMessages.h"

namespace game {
// Chooses the seed from which a level is laid out.
class LevelSeedRuleResolver {
 public:
  // `tryNo` counts from 1 within the variant, `failCount` over all of the level's variants.
  static int CalculateSeedBySeedRule(const LevelData& variant, int tryNo, int easeStage, int failCount);
};
}  // namespace game
