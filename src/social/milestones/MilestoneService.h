#pragma once
#include "player/ControllerInjectorBase.h"

namespace game {
// Rewards long play: some levels bring a frame for the player's picture, and every thousandth one brings coins and
// boosters. All of it belongs to the player as soon as he stands on that level; the home screen shows it afterwards.
class MilestoneService final : public ControllerInjectorBase<MilestoneService, ServiceScopeType::ApplicationScope> {
 public:
  void OnLevelWon(int starCount) override;
};
}  // namespace game
