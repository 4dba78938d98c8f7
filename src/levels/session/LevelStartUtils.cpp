#include "levels/session/LevelStartUtils.h"

#include "gameplay/session/LevelSessionService.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "player/DelayedRewardService.h"
#include "player/LifeService.h"
#include "startup/scenes/SceneManager.h"
#include "system/AudioService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
static void OfferLives(ShownFromType shownFrom) {
  OutOfLivesDialog::Open(shownFrom, {&LifeService::Instance(), [shownFrom] {
                                       if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope))
                                         DelayedRewardService::Instance().DecreaseDelayedReward(InventoryType::Life, 1);
                                       LevelStartUtils::TryPlayLevel(shownFrom);
                                     }});
}

bool LevelStartUtils::TryPlayLevel(ShownFromType shownFrom) {
  if (!LifeService::Instance().TryUseLife()) {
    OfferLives(shownFrom);
    return false;
  }
  if (shownFrom == ShownFromType::LevelRetry) {
    RetryLevel();
  } else {
    FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Clear();
    SceneManager::Instance().OpenGameplayScene();
  }
  AudioService::Instance().OnSoundScopeChange();
  AudioService::Instance().PlaySong();
  return true;
}
void LevelStartUtils::RetryLevel() {
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, LevelSessionService::Instance().Retry());
}
}  // namespace game
