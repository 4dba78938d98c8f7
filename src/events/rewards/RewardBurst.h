#pragma once
#include <vector>

#include "engine/core/Routine.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class ParticleSystem;
class SceneObject;
}  // namespace engine

namespace game {
// Rewards burst out of a crate or chest, hang above or below it for a moment, and vanish. They are counted elsewhere.
class RewardBurst {
 public:
  static constexpr float TotalSeconds = 2.7f;  // from the first jump of the crate until they have gone
  // `place` carries the crate. The rewards are drawn where `burst` is.
  static Routine Play(std::vector<RewardData> rewards, Ref<SceneObject> place, Ref<ParticleSystem> burst);
};
}  // namespace game
