#pragma once
#include "player/ControllerInjectorBase.h"
#include "ui/tutorials/BaseTutorialService.h"

namespace game {
// What the home screen explains to the player, each thing when it is new.
class MainSceneTutorialService final
    : public ControllerInjectorBase<MainSceneTutorialService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::LevelWonTutorials>,
      public BaseTutorialService {
 public:
  // The booster that the next level unlocks is introduced when the player comes home.
  static void TryRegisterLevelWonTutorials(int currentLevel);

 private:
  void OnLevelWon(int) override;
};
}  // namespace game
