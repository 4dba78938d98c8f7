#pragma once

namespace game {
// Shows what the player owns already: he won it on the board.
class SpaceTripRewards {
 public:
  // Of all steps from this one on, counted from 0, and then of the balls that were left.
  static void ShowSince(int step);
};
}  // namespace game
