#pragma once
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
// Decides what a level teaches.
class GameplayTutorialService final : public Service<GameplayTutorialService, ServiceScopeType::GameplayScope> {
 public:
  // Not where another level stands in for the player's own.
  static bool CanPlayGameplayTutorials();
  // The lesson of the first level points at things that always lie at the same places.
  static bool ShouldUseRandomOnItemGeneration();

  // The level stands: lines up its lesson.
  void Initialize();
  // Before the level is tried again: a lesson that still runs ends.
  void ResetService();

  // The lesson runs until the hold is dropped.
  LockHold OnTutorialStarted();
  // Held by all that the level has yet to teach. Whoever is killed meanwhile begins it anew, because half a lesson helps
  // nobody.
  LockCounter LessonsToCome{"Lessons To Come Counter"};
};
}  // namespace game
