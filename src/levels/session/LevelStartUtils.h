#pragma once

namespace game {
// Where the player wants to play from.
enum class ShownFromType { LifePanel, Prelevel, LevelRetry, CrownRushInfoDialog };

// The one road from a button into a level.
class LevelStartUtils {
 public:
  // Takes a life and begins the level, or begins the running one anew. Without a life it is false, and the player is
  // offered some; once he has them, the level begins.
  static bool TryPlayLevel(ShownFromType shownFrom);

 private:
  static void RetryLevel();
};
}  // namespace game
