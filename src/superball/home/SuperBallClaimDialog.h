#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class Animator;
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// The player has won the super ball: it flies out of its tile, floats before him, and goes into the play button when he
// taps.
class SuperBallClaimDialog final : public DialogBase {
 public:
  static void Open(Vec3 startPosition);
  void Initialize(Vec3 startPosition);
  bool CloseByBackButton() override;
  void Destroyed() override;

 private:
  void PlaySuperBallAnimation(Vec3 startPosition);
  void Claim();
  void OnClaimed();

  Ref<SceneObject> _superBall, _superBallPlace, _title;
  Ref<Animator> _animator;
  Ref<ActionButton> _claimButton;
  Ref<TextRenderer> _infoText, _continueText;
  Ref<ParticleSystem> _superBallTrail;
  Curve _superBallAnimationCurve;
  Sequence _appearSequence, _claimSequence;
  FIELDS(DialogBase, _superBall, _superBallPlace, _title, _animator, _claimButton, _infoText, _continueText,
         _superBallTrail, _superBallAnimationCurve)
};
}  // namespace game
