#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// Makes the next levels easier for a player who has been away for long, and gives him something. The server knows for
// how long, and a test may change what he gets.
class WelcomeBackService final : public ControllerInjectorBase<WelcomeBackService, ServiceScopeType::ApplicationScope,
                                                               ListenerPlace::WelcomeBack> {
 public:
  void Initialize() override;
  void OnFullSync() override { SendGetWelcomeBackInfoCommand(); }
  // If the player comes back after weeks, the start of the game waits a few seconds, so that his level is easier at
  // once.
  Routine TryWaitUntilWelcomeBackConsumedTask();

 private:
  void SendGetWelcomeBackInfoCommand();
  bool ShouldWaitForWelcomeBackToBeConsumed() const;
  Routine Consume();

  bool _isSettled = false;  // the player has been welcomed, or there is nothing to welcome him back from
};
}  // namespace game
