#pragma once
#include <LevelBaseData.pb.h>
#include <LevelData.pb.h>

#include "levels/data/LevelMessages.h"

namespace game {
// What is played: one variant of a level, and the sizes that all variants share.
struct LevelPair {
  LevelBaseData Base;
  LevelData Variant;
};
}  // namespace game
