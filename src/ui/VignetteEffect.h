#pragma once
#include "engine/scene/Component.h"
#include "engine/tweens/Tween.h"
#include "foundation/visuals/SortingData.h"

namespace engine {
class BoxCollider;
class SpriteRenderer;
}  // namespace engine

namespace game {
// Darkens the screen around a spot in its middle, and can keep touches from what lies below.
class VignetteEffect : public Component {
 public:
  static constexpr float FadeDuration = 0.3f;

  // Covers the screen, but stays invisible until it fades in. `opacity` is how dark it becomes then.
  void Initialize(SortingData sorting, float opacity);
  void PlayFade(float targetFade, Callback<> onComplete = {}, float duration = FadeDuration);
  void PlayFadeIn() { PlayFade(_opacity); }
  void PlayFadeOut(bool destroyOnComplete);
  void FadeInInstant() { PlayFade(_opacity, {}, 0); }
  void EnableTouchBlock(bool enable);

  void Destroyed() override { _fade.Kill(); }

 private:
  void Cover();
  void SetFade(float fade);
  float Fade() const;

  Ref<BoxCollider> _boxCollider;
  Ref<SpriteRenderer> _spriteRenderer;
  float _opacity = 0;
  Tween _fade;
  Subscription _screenChanged;
  FIELDS(Component, _boxCollider, _spriteRenderer)
};
}  // namespace game
