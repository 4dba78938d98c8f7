#pragma once
#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>

#include <vector>

#include "levels/data/LevelMessages.h"

namespace game {
// What a level sheet says, row by row.
struct LevelSheet {
  struct Row {
    int LevelNo;
    int Variant;
    // The first for variant 0, the second for all others.
    LevelBaseData Base;
    LevelData Data;
  };
  std::vector<Row> Rows;
};
}  // namespace game
