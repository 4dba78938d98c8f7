#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Makes and ends the tries at a rescue level: one session for each.
class RescueLevelSessionService final
    : public Service<RescueLevelSessionService, ServiceScopeType::RescueGameplayScope> {
 public:
  // It still has to be started.
  void CreateSession();
  // A new one in place of the present one, with the same pile, which starts at once.
  void Retry();
  void DestroySession();
};
}  // namespace game
