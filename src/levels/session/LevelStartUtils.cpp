#include "levels/session/LevelStartUtils.h"

#include "gameplay/session/LevelSessionService.h"
#include "startup/AudioService.h"
#include "startup/LifeService.h"
#include "startup/scenes/SceneManager.h"

namespace game {
bool LevelStartUtils::TryPlayLevel(ShownFromType shownFrom) {
  if (!LifeService::Instance().TryUseLife()) return false;  // PENDING(levels): open the out-of-lives dialog first
  shownFrom == ShownFromType::LevelRetry ? RetryLevel() : SceneManager::Instance().OpenGameplayScene();
  AudioService::Instance().OnSoundScopeChange();
  AudioService::Instance().PlaySong();
  return true;
}
void LevelStartUtils::RetryLevel() {
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, LevelSessionService::Instance().Retry());
}
}  // namespace game
