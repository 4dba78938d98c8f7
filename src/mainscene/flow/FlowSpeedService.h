#pragma once
#include "abtest/services/MainSceneFlowSpeedAbService.h"
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// How fast the home screen shows what a level has brought. The player speeds it up by tapping the play button while
// that is locked. The service outlives the scenes, because the tasks that follow it are made during the level.
class FlowSpeedService final : public Service<FlowSpeedService, ServiceScopeType::ApplicationScope> {
 public:
  static float BaseSpeedMultiplier() { return MainSceneFlowSpeedAbService::Instance().GetBaseSpeedMultiplier(); }
  static float FastSpeedMultiplier() { return MainSceneFlowSpeedAbService::Instance().GetFastSpeedMultiplier(); }

  // Reaches everything that plays or waits for its turn.
  void UpdateSpeedMultiplier(float multiplier) { OnSpeedMultiplierUpdated(multiplier); }
  Event<float> OnSpeedMultiplierUpdated;
};
}  // namespace game
