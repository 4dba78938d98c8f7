#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// Tells the attribution service which levels the player has reached, as long as he has reached them one after the
// other: whoever jumps ahead is no measure of a campaign.
class AppsFlyerCheatPreventionService final
    : public ControllerInjectorBase<AppsFlyerCheatPreventionService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::Analytics> {
 public:
  void OnLevelWon(int starCount) override;
  void OnLevelLost() override;

 private:
  // Not before the first won level since the start.
  bool CanSendLevelEndEvtForAppsFlyer() const;

  int _levelWonCount = 0, _levelIncrementCountSum = 0;
};
}  // namespace game
