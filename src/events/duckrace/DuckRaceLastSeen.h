#pragma once
#include <array>

#include "events/duckrace/DuckRaceOpponents.h"

namespace game {
// What the player saw when he last looked at the race, so that it goes on from there.
class DuckRaceLastSeen {
 public:
  // Levels won: the player first, then his opponents in their order.
  using Depths = std::array<int, 1 + DuckRaceOpponents::Most>;
  static Depths Progress();
  static void SetProgress(const Depths& progress);
  static void ResetProgress() { SetProgress({}); }

  // Below whose tunnel the chest was, counted in the same way.
  static int FirstPlace();
  static void SetFirstPlace(int index);
  // Forgets where the racers and the chest were, before the next race.
  static void Reset();
};
}  // namespace game
