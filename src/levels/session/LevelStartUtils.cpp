#include "levels/session/LevelStartUtils.h"

#include "foundation/scopes/Scenes.h"
#include "gameplay/session/LevelSessionService.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/toparea/LifePanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/LifeService.h"
#include "superball/SuperBallService.h"
#include "system/AudioService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
static void OfferLives(ShownFromType shownFrom) {
  OutOfLivesDialog::Open(shownFrom,
                         {&LifeService::Instance(), [shownFrom] { LevelStartUtils::TryPlayLevel(shownFrom); }});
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
    if (const auto* home = MainSceneUI::Find()) home->TopPanel().Lives().KeepShowingUsedLife();
    Scenes::Instance().OpenGameplayScene();
  }
  // Sounds of the screen that the player leaves end with his tap, whatever comes next.
  AudioService::Instance().OnSoundScopeChange();
  AudioService::Instance().PlaySong();
  return true;
}
void LevelStartUtils::RetryLevel() {
  // A lost level costs the super ball. If the player has one now, he got it since, and only a new scene has a charger
  // for it.
  if (SuperBallService::Instance().IsSuperBallActive()) return Scenes::Instance().OpenGameplayScene();
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, LevelSessionService::Instance().Retry());
}
}  // namespace game
