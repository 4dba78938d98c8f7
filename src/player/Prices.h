#pragma once
#include <algorithm>
#include <array>

#include "player/InventoryType.h"

namespace game {
// What things cost in coins. What the shop sells for money, and what a live event sells, says its price itself.
struct Prices {
  static constexpr int AllLives = 100;  // however many are missing
  static constexpr int FoundTeam = 100;

  // To go on in a lost level: the first time, the second and so on, as long as the server tries out no others.
  static constexpr std::array GoOn{100, 200, 300};

  // The price of three boosters.
  static constexpr int Boosters(InventoryType type) {
    switch (type) {
      case InventoryType::TimeBooster:
      case InventoryType::FreezeBooster:
        return 240;
      case InventoryType::LightningBooster:
      case InventoryType::UndoBooster:
        return 120;
      case InventoryType::MagnetBooster:
        return 290;
      case InventoryType::ShuffleBooster:
        return 190;
      default:
        return 999;
    }
  }

  // The price for a player who has changed his name that often.
  static constexpr int NicknameChange(int changes) {
    constexpr int prices[] = {0, 100, 200, 500};
    return prices[std::clamp(changes, 0, 3)];
  }
};
}  // namespace game
