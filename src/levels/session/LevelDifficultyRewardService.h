#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// Coins for a won level, if a test gives some.
class LevelDifficultyRewardService final
    : public ControllerInjectorBase<LevelDifficultyRewardService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::Rewards> {
 public:
  void OnLevelWon(int starCount) override;
  // For the level that was won last.
  int GrantedCoins() const { return _grantedCoins; }

 private:
  int _grantedCoins = 0;
};
}  // namespace game
