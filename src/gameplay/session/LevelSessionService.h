#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Makes and ends the sessions of a gameplay scene: one for each try at a level.
class LevelSessionService final : public Service<LevelSessionService, ServiceScopeType::GameplayScope> {
 public:
  // For the current level. It still has to be started.
  Routine CreateSession(bool isRetry);
  // From what was saved when the level was left.
  Routine ResumeSession();
  // Ends the session, makes a new one and starts it.
  Routine Retry();
  void DestroySession();

 private:
  void CreateGameManager();
};
}  // namespace game
