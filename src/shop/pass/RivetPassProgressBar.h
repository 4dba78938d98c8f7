#pragma once
#include "engine/core/Routines.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
class ActionButton;
class TypesetterTemplate;

// How many stars are still missing to the next rivet, above the road of rewards. A tap explains the pass.
class RivetPassProgressBar final : public Component {
 public:
  void Show(int progress);
  // Fills up from one number of stars to the other, rivet after rivet.
  Routine Replay(int from, int to, float speed);
  void StopReplay() { _fill.Kill(); }
  ActionButton& RewardDisplayButton() const;
  Vec3 TargetPosition() const;

 private:
  void ShowStep(int step, float stars);
  void PlayStageCompleteEffects();

  Ref<SpriteRenderer> _fillSprite, _targetSprite;
  Ref<TypesetterTemplate> _progressInfoText, _targetText;
  Ref<ActionButton> _rewardDisplayButton;
  Ref<ParticleSystem> _particle;
  std::shared_ptr<Sprite> _rivet, _chest;
  float _maxWidth = 1;             // of the full bar
  float _stars = 0, _heardAt = 0;  // while it fills up
  Tween _fill;
  Sequence _hit;
  FIELDS(Component, _fillSprite, _targetSprite, _progressInfoText, _targetText, _rewardDisplayButton, _particle, _rivet,
         _chest, _maxWidth)
};
}  // namespace game
