#pragma once
#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelSheet.h"

namespace game {
// Prints how hard the levels are one after another, and how each label fares on average.
void PrintCurve(const LevelSheet& sheet, const ItemTypeTable& items);

struct Sample {
  int First, Last, Step;
};
// Prints the same for some levels, as they turn out in the real game.
void PrintRealCurve(const LevelSheet& sheet, const ItemTypeTable& items, const Sample& sample);
}  // namespace game
