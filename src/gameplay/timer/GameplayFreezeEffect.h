#pragma once
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// Frost that creeps over the edges of the screen and over the timer while time stands still.
class GameplayFreezeEffect : public Component {
 public:
  // Call when the top panel is in its place.
  void Initialize();
  void FitScreen();
  void Destroyed() override { _sequence.Kill(); }

  void PlayFadeIn();
  void PlayFadeOut(float seconds);
  // Ends the effect at once, before the level is tried again.
  void Reset();

 private:
  void PlayFade(float target, float seconds);
  // 1 without any frost, 0 with all of it.
  void SetRatio(float ratio);
  void SetTimerRatio(float ratio);

  Ref<SpriteRenderer> _freezeLeft, _freezeRight;
  Ref<SpriteRenderer> _timerFreezeLeft, _timerFreezeRight;
  Curve _fadeEase;
  Ref<SceneObject> _particleContainer, _timerContainer;
  Ref<ParticleSystem> _particleUp, _particleLeft, _particleRight;
  float _ratio = 1, _timerRatio = 1;
  float _width = 0, _height = 0;
  Sequence _sequence;
  FIELDS(Component, _freezeLeft, _freezeRight, _timerFreezeLeft, _timerFreezeRight, _fadeEase, _particleContainer,
         _timerContainer, _particleUp, _particleLeft, _particleRight)
};
}  // namespace game
