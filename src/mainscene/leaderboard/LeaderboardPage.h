#pragma once
#include "mainscene/pages/MenuPage.h"

namespace game {
// The best players and teams of the season.
class LeaderboardPage final : public MenuPageWithTitle {
 public:
  void Initialize() override {}
  void Resize() override { ResizeMainView(); }
};
}  // namespace game
