#pragma once

namespace game {
// Where the player wants to play from.
enum class ShownFromType { LifePanel, Prelevel, LevelRetry, CrownRushInfoDialog };

// The one road from a button into a level.
class LevelStartUtils {
 public:
  // Takes a life and begins the level, or begins the running one anew. False without a life.
  static bool TryPlayLevel(ShownFromType shownFrom);

 private:
  static void RetryLevel();
};
}  // namespace game
