#include "mainscene/MainSceneTutorialService.h"

#include "levels/dialogs/BoosterUnlockedDialog.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/InventoryService.h"

namespace game {
void MainSceneTutorialService::OnLevelWon(int) {
  TryRegisterLevelWonTutorials(InventoryService::Instance().CurrentLevel());
}
void MainSceneTutorialService::TryRegisterLevelWonTutorials(int currentLevel) {
  // PENDING(modes/rescue): not where RescueFeatureService.WillShowRescueLevelForCurrentLevel
  static constexpr std::pair<int, InventoryType> unlocked[] = {
      {LevelDependencies::MagnetBoosterUnlock, InventoryType::MagnetBooster},
      {LevelDependencies::UndoBoosterUnlock, InventoryType::UndoBooster},
      {LevelDependencies::ShuffleBoosterUnlock, InventoryType::ShuffleBooster},
      {LevelDependencies::FreezeBoosterUnlock, InventoryType::FreezeBooster}};
  for (const auto [level, booster] : unlocked)
    if (level == currentLevel)
      DialogFlowTask::Register(MainSceneFlowTaskOrder::BoosterUnlocked,
                               [booster = booster] { BoosterUnlockedDialog::Open(booster); });
}
}  // namespace game
