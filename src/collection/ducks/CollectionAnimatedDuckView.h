#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/DelayedRewardService.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class CollectionDuckPanel;

// What a second copy of a card turns into: a duck with its worth, which waddles off and dives into the counter.
class CollectionAnimatedDuckView final : public Component {
 public:
  // The duck is hidden until PlayAppearAnimation. The counter leaves out its share until it arrives or is cut short.
  void Initialize(int duckAmount, DelayedRewardHold share);
  void PlayAppearAnimation(float delay);
  void PlayCollectAnimation(CollectionDuckPanel& panel);

 private:
  Ref<SceneObject> _duck, _duckAmountText;
  Ref<ParticleSystem> _appearParticle;
  DelayedRewardHold _share;
  Sequence _sequence;
  FIELDS(Component, _duck, _duckAmountText, _appearParticle)
};
}  // namespace game
