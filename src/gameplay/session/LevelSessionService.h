#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Makes and ends the sessions of a gameplay scene: one for each try at a level.
class LevelSessionService final : public Service<LevelSessionService, ServiceScopeType::GameplayScope> {
 public:
  // Creates a session for the current level. Start the level only if `isBuilt` is true: otherwise the game restarts,
  // and this try must not cost the player anything.
  [[nodiscard]] Routine CreateSession(StepwiseResult<bool> isBuilt);
  // Creates a session from the saved level. If it cannot be built, the player is sent home.
  [[nodiscard]] Routine ResumeSession(StepwiseResult<bool> isBuilt);
  // Ends the session, makes a new one and starts it. An ad may come between them.
  Routine Retry();
  void DestroySession();

 private:
  void CreateGameManager();
  Routine BuildLevel(bool isResumed, StepwiseResult<bool> isBuilt);
  void GiveUpLevel(bool isResumed);
  Routine TryShowInterstitialAd();
};
}  // namespace game
