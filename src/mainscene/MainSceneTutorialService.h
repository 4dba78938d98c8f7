#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// What the home screen explains to the player, each thing when it is new.
class MainSceneTutorialService final
    : public ControllerInjectorBase<MainSceneTutorialService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::LevelWonTutorials> {
 public:
  // The booster that the next level unlocks is introduced when the player comes home.
  static void TryRegisterLevelWonTutorials(int currentLevel);

 private:
  void OnLevelWon(int) override;
};
}  // namespace game
