#pragma once

namespace game {
// What the home screen shows of the space trip by itself.
class SpaceTripFlow {
 public:
  // After a level: the invitation to join, the end of the event, or a reminder of the board, if they are due.
  static void RegisterDialogs();
  // Balls fly into the tile.
  static void RegisterProgress(int gainedBalls);
  static bool IsProgressWaiting();
};
}  // namespace game
