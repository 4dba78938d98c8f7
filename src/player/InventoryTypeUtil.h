#pragma once
#include <string>
#include <string_view>

#include "player/InventoryType.h"

namespace game {
// What kind of thing a number of the inventory stands for.
class InventoryTypeUtil {
 public:
  // Their amount is the second at which they end.
  static bool IsUnlimited(InventoryType type);
  static bool IsInGameBooster(InventoryType type);
  // Whether a player can be given this as a reward. False also for numbers that the game does not know.
  static bool IsReward(InventoryType type);
  // Of the card collection.
  static bool IsPackOrWildcard(InventoryType type);
  // As the player reads it.
  static std::string GetBoosterName(InventoryType type);

  // In records, some things are called otherwise as rewards: "time" and "time_booster".
  struct RecordNames {
    std::string_view AsReward, AsItem;
  };
  // "UNKNOWN" and "unknown" for what has no such name.
  static RecordNames GetRecordNames(InventoryType type);
};
}  // namespace game
