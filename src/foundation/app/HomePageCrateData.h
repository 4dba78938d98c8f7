#pragma once
#include "foundation/Namespace.h"

namespace game {
enum class HomePageCrateType { Default, PackIntroduction, RescueLevel };

// A crate of the home page: a level that waits there for the player.
struct HomePageCrateData {
  int Difficulty = 0;  // 0 normal, 1 hard, 2 super hard, 3 ultra hard
  HomePageCrateType CrateType = HomePageCrateType::Default;
  int LevelIndex = 1;
  int TryCount = 0;  // how often the player has begun the level
};
}  // namespace game
