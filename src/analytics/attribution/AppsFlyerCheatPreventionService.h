#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// Tells the attribution service which levels the player has reached, but only while he reaches them one after the
// other: a player who jumps ahead would distort how a campaign is measured.
class AppsFlyerCheatPreventionService final
    : public ControllerInjectorBase<AppsFlyerCheatPreventionService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::Analytics> {
 public:
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;

 private:
  // Whether the player has won levels since the start of the game, without jumping ahead.
  bool CanSendLevelEndEvtForAppsFlyer() const;

  int _levelWonCount = 0, _levelIncrementCountSum = 0;
};
}  // namespace game
