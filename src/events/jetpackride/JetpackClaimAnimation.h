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
// Rewards burst out of a crate, hang around its platform for a moment, and vanish. They are counted elsewhere.
class JetpackClaimAnimation {
 public:
  // The rewards are drawn where `burst` is.
  static Routine Play(std::vector<RewardData> rewards, Ref<SceneObject> platform, Ref<ParticleSystem> burst);
};
}  // namespace game
