#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Makes and ends the tries at a rescue level: one session for each.
class RescueLevelSessionService final
    : public Service<RescueLevelSessionService, ServiceScopeType::RescueGameplayScope> {
 public:
  // The new session waits for RescueGameManager::StartLevel.
  void CreateSession();
  // Replaces the session with a new one, which has the same pile and starts at once.
  void Retry();
  void DestroySession();
};
}  // namespace game
