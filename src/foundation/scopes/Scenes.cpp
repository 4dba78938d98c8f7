/*
 * Finds the scene service in GeneralApplicationScope; Find may return null, while Instance asserts
 * that it is there.
 */
#include "foundation/scopes/Scenes.h"

#include "foundation/scopes/ScopeManager.h"

namespace game {
Scenes* Scenes::Find() {
  return ScopeManager::FindService<Scenes>(ServiceScopeType::GeneralApplicationScope);
}
Scenes& Scenes::Instance() {
  Scenes* found = Find();
  Assert(found, "the game has not started");
  return *found;
}
}  // namespace game
