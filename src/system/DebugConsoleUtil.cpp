/*
 * Reads two values from running services, and touches UserService only after checking that the
 * user data scope is active.
 */
#include "system/DebugConsoleUtil.h"

#include "player/UserService.h"
#include "system/CameraService.h"

namespace game {
int64_t DebugConsoleUtil::UserId() {
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope) ? UserService::Instance().UserId() : 0;
}
float DebugConsoleUtil::GetTopSafeOffsetToScreenRatio() {
  const auto& camera = CameraService::Instance();
  return camera.TopSafeOffset() / camera.ScreenHeight();
}
}  // namespace game
