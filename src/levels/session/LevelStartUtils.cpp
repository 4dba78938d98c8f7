#include "levels/session/LevelStartUtils.h"

#include "foundation/rewards/DelayedRewardService.h"
#include "gameplay/session/LevelSessionService.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "startup/AudioService.h"
#include "startup/LifeService.h"
#include "startup/flow/FlowTaskService.h"
#include "startup/scenes/SceneManager.h"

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
