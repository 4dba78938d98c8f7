#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class TypesetterTemplate;

// The points of a shot on their way from the board to the bar that they fill.
class ProgressCollectItem final : public Component {
 public:
  void Initialize(int points);
  // The item drops to `drop`, waits there until `delay` seconds have passed, and flies on.
  void PlayCollectSequence(float delay, Vec3 drop, Vec3 target, Callback<> onComplete);
  // Shows the multiplied points when the field's multiplier has arrived.
  void UpdateProgress(int multiplier, int points);
  void Destroyed() override { _hitSequence.Kill(); }

 private:
  Sequence Punch();

  Ref<TypesetterTemplate> _progressText;
  Ref<SpriteRenderer> _icon;
  Ref<SceneObject> _scaled;  // scaled by Punch() while Object() itself flies
  Ref<ParticleSystem> _appearParticle, _updateParticle;
  Sequence _hitSequence;
  FIELDS(Component, _progressText, _icon, _scaled, _appearParticle, _updateParticle)
};
}  // namespace game
