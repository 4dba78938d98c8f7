#pragma once
#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
// Shows how many ducks the player has, without those that are still on their way. It also works without a season.
class CollectionDuckPanel final : public Component {
 public:
  void Created() override;

  // For a counter that slides in over dialogs: from beyond the right edge of the screen, and back again.
  Tween Show();
  Tween Hide();

  Vec3 DuckPosition() const { return _duck->Position(); }
  // A duck has dived into it.
  void PlayHitAnimation();

 private:
  void RefreshView();
  Tween Slide(float x, Ease ease);

  Ref<engine::TextRenderer> _duckAmountText;
  Ref<SceneObject> _duck;
  Ref<ParticleSystem> _hitParticle;
  Subscription _amountChanged, _delayedChanged, _stageCompleted, _stateChanged;
  Sequence _hit;
  FIELDS(Component, _duckAmountText, _duck, _hitParticle)
};
}  // namespace game
