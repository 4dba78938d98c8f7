#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Makes and ends the sessions of a gameplay scene: one for each try at a level.
class LevelSessionService final : public Service<LevelSessionService, ServiceScopeType::GameplayScope> {
 public:
  // For the current level. It still has to be started, and only where it was built: otherwise the game begins anew, and
  // nothing of this try may cost the player anything.
  [[nodiscard]] Routine CreateSession(StepwiseResult<bool> isBuilt);
  // From what was saved when the level was left. Where it cannot be built, the player comes home from it.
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
