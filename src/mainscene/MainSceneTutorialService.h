#pragma once
#include "player/ControllerInjectorBase.h"
#include "ui/tutorials/BaseTutorialService.h"

namespace game {
class PrelevelDialog;

// What the home screen explains to the player, each thing when it is new.
class MainSceneTutorialService final
    : public ControllerInjectorBase<MainSceneTutorialService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::Tutorials>,
      public BaseTutorialService {
 public:
  // Introduces the booster that the next level unlocks, when the player comes home.
  static void TryRegisterLevelWonTutorials(int currentLevel);
  // Explains a tile that the player does not know yet, one after each level.
  void TryRegisterEventTutorial();
  // Explains the tile of that event, even if the player has been shown another lesson since the last level.
  static void RegisterEventTutorial(int eventType);
  // Explains what is new in the dialog before a level, whenever it opens at that level.
  static void TryStartPrelevelDialogTutorial(PrelevelDialog& dialog);

  // Whether another lesson about a tile may come before the next level.
  bool CanShowTutorial() const { return _canShowTutorial; }
  void SetCanShowTutorial(bool can) { _canShowTutorial = can; }

 private:
  void OnLevelStart() override { _canShowTutorial = true; }
  void OnLevelWon(int) override;
  void OnLevelEnd() override { TryRegisterEventTutorial(); }

  bool _canShowTutorial = false;
};
}  // namespace game
