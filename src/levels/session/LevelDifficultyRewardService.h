#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// Coins for a won level, where a test gives some.
class LevelDifficultyRewardService final
    : public ControllerInjectorBase<LevelDifficultyRewardService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::Rewards> {
 public:
  void OnLevelWon(int starCount) override;
};
}  // namespace game
