#pragma once
#include "engine/tweens/Tween.h"
#include "mainscene/displays/EventDisplayBase.h"

namespace engine {
class Animator;
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
// The tile of the super ball: a ring that ten won levels fill, and the ball in it, which wakes when it is full and
// falls asleep when a level is lost.
class SuperBallDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override;
  void PlayIdleAnimation() override;

  bool IsReadyToClaim() override { return false; }  // SuperBallClaimFlowTask locks the play button

  // Lets sparks fly. Then the ball leaves the tile from the reference position.
  Routine WaitUntilActivationAnimationTriggered();
  Vec3 ActivationAnimationReferencePosition() const { return _ball->Position(); }

  // Called by its animation.
  void PlayDeactivationParticle();
  void DeactivationCompleted() { AnimateProgress(); }

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateView() override;
  void ResetView();
  void ShowText();
  void AnimateProgress();
  void SetFill(float ratio);

  Ref<SpriteRenderer> _ring;
  Ref<SceneObject> _ball;
  Ref<Animator> _animator;
  Ref<ParticleSystem> _activationParticle, _deactivationSmoke;
  Subscription _dataChanged;
  float _fill = 0;
  Tween _fillTween;
  FIELDS(EventDisplayBase, _ring, _ball, _animator, _activationParticle, _deactivationSmoke)
};
}  // namespace game
