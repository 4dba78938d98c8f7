#include "modes/rescue/home/RescueRewardTag.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "modes/rescue/feature/RescueFeatureService.h"

namespace game {
COMPONENT(RescueRewardTag);

void RescueRewardTag::Initialize() {
  const auto reward = RescueFeatureService::Instance().TryGetCurrentReward();
  Object().SetActive(reward.has_value());
  if (reward) _display->SetRewardData(*reward);
}
}  // namespace game
