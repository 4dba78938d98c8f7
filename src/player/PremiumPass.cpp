#include "player/PremiumPass.h"

#include "database/dao/events/RivetPassEventDao.h"
#include "database/dao/events/RivetPassMetaDao.h"
#include "player/UserService.h"

namespace game {
// Null if none runs.
static RivetPassEventDao::Row RunningPass() {
  const bool isDataOpen = ScopeManager::FindService<DatabaseService>(ServiceScopeType::UserDataScope);
  return isDataOpen ? RivetPassEventDao::Instance().GetActiveEntry() : nullptr;
}

bool PremiumPass::IsActive() {
  const auto pass = RunningPass();
  const auto record = pass ? RivetPassMetaDao::Instance().GetMetaEntity(pass->Id) : nullptr;
  return record && record->IsPremium;
}
bool PremiumPass::IsAnyPassRunning() {
  return bool(RunningPass());
}
bool PremiumPass::IsRunningPass(int id) {
  if (id < 1) return false;  // the server says 0 of players without one
  const auto pass = RunningPass();
  return pass && pass->Id == id;
}
bool PremiumPass::HasGoldenName(int64_t userId, int activePassId) {
  return userId == UserService::Instance().UserId() ? IsActive() : IsRunningPass(activePassId);
}
}  // namespace game
