#pragma once

namespace game {
// What the home screen shows of the space trip by itself.
class SpaceTripFlow {
 public:
  // After a level: whatever is due of joining, the end of the event, and a reminder of the board.
  static void RegisterDialogs();
  // Balls fly into the tile.
  static void RegisterProgress(int gainedBalls);
  static bool IsProgressWaiting();
};
}  // namespace game
