#include "levels/session/LevelStartUtils.h"

#include "gameplay/session/LevelSessionService.h"
#include "startup/AudioService.h"
#include "startup/InventoryService.h"
#include "startup/scenes/SceneManager.h"

namespace game {
bool LevelStartUtils::TryPlayLevel(ShownFromType shownFrom) {
  // PENDING(startup): LifeService.TryUseLife; without one the out-of-lives dialog opens and this returns false
  InventoryService::Instance().TrySpendItemAmount(InventoryType::Life, 1);
  shownFrom == ShownFromType::LevelRetry ? RetryLevel() : SceneManager::Instance().OpenGameplayScene();
  AudioService::Instance().OnSoundScopeChange();
  AudioService::Instance().PlaySong();
  return true;
}
void LevelStartUtils::RetryLevel() {
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, LevelSessionService::Instance().Retry());
}
}  // namespace game
