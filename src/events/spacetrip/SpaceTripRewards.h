#pragma once

namespace game {
// Shows rewards that the player has won on the board, and owns already.
class SpaceTripRewards {
 public:
  // Shows the rewards of all steps from `step` on, counted from 0, and then what the leftover balls have become.
  static void ShowSince(int step);
};
}  // namespace game
