#pragma once
#include "abtest/services/MainSceneFlowSpeedAbService.h"
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// How fast the home screen shows what a level has brought. The player hurries it by tapping the play button while that
// is locked. It outlives the scenes, because what is to be shown is made in the level.
class FlowSpeedService final : public Service<FlowSpeedService, ServiceScopeType::ApplicationScope> {
 public:
  static float BaseSpeedMultiplier() { return MainSceneFlowSpeedAbService::Instance().GetBaseSpeedMultiplier(); }
  static float FastSpeedMultiplier() { return MainSceneFlowSpeedAbService::Instance().GetFastSpeedMultiplier(); }

  // Reaches everything that plays or waits for its turn.
  void UpdateSpeedMultiplier(float multiplier) { OnSpeedMultiplierUpdated(multiplier); }
  Event<float> OnSpeedMultiplierUpdated;
};
}  // namespace game
