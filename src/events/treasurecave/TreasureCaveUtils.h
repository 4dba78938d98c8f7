#pragma once
#include <string>

namespace game {
class TreasureCaveUtils {
 public:
  // The player's name in capitals, as it fits on a sign: its letters alone, if it has any.
  static std::string GetEligiblePlayerName();
};
}  // namespace game
