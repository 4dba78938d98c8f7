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
  // Who comes back after weeks finds his level easier at once: the game waits for that, but only a few seconds.
  Routine TryWaitUntilWelcomeBackConsumedTask();

 private:
  void SendGetWelcomeBackInfoCommand();
  bool ShouldWaitForWelcomeBackToBeConsumed() const;
  Routine Consume();

  bool _hasConsumedWelcomeBack = false;
};
}  // namespace game
