#include "mainscene/MainSceneStateService.h"

#include "mainscene/MenuInputService.h"

namespace game {
std::vector<LockHold> MainSceneStateService::HoldAllButtons() {
  std::vector<LockHold> holds;
  for (LockCounter* lock : {&PageLock, &PlayButtonLock, &SettingsButtonLock, &ProfileButtonLock, &PageSwipeLock})
    holds.push_back(lock->Hold());
  return holds;
}
std::function<bool()> MainSceneStateService::LockCheck(LockCounter MainSceneStateService::* lock) {
  return [lock] { return (Instance().*lock).IsLocked() || MenuInputService::Instance().IsInputLocked(); };
}
}  // namespace game
