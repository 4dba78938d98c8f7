#pragma once
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
// Decides what a level teaches.
class GameplayTutorialService final : public Service<GameplayTutorialService, ServiceScopeType::GameplayScope> {
 public:
  // False if another level is played in place of the player's own.
  static bool CanPlayGameplayTutorials();
  // False for the first level, whose lesson needs its items always at the same places.
  static bool ShouldUseRandomOnItemGeneration();

  // Call when the level is built. Registers its lesson.
  void Initialize();
  // Call before the level is tried again. Ends a lesson that still runs.
  void ResetService();

  // The lesson counts as running until the hold is released.
  LockHold OnTutorialStarted();
  // Held by each lesson that has not ended yet. If the game is closed meanwhile, the level begins anew, because half a
  // lesson helps nobody.
  LockCounter LessonsToCome{"Lessons To Come Counter"};
};
}  // namespace game
