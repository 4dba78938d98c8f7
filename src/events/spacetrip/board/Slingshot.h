#pragma once
#include "engine/core/Clock.h"
#include "engine/tweens/Tween.h"
#include "ui/interactables/InteractableObject.h"

namespace engine {
class BoxCollider;
class SpriteRenderer;
}  // namespace engine

namespace game {
class Ball;

// Pulled down it loads, released it shoots. Its band follows the finger, and the ball lies on it.
class Slingshot final : public InteractableObject {
 public:
  static constexpr float MaxPullAmount = 1.9f;

  void Created() override;
  // `onShoot` hears how far it was pulled. `onWarning` hears of touches while warnings are on, when nothing is shot.
  void Initialize(Callback<float> onShoot, Callback<> onWarning);
  void EnableWarnings(bool enable) { _warningsEnabled = enable; }
  // In front of everything while a finger pulls it.
  int GetOrder() const override;
  void Destroyed() override { _swing.Kill(); }

 private:
  void TouchStarted(Vec2 touch);
  void TouchMoved(Vec2 touch);
  void TouchEnded();
  void PlayFeedback(float from, float to);
  // Negative while it swings beyond its rest.
  void ShowPull(float pull);
  void Shoot(float pull);

  Ref<Ball> _ball;
  Ref<SceneObject> _pouch, _leftPost, _rightPost;  // the band hangs between the posts
  Ref<SpriteRenderer> _leftBand, _rightBand, _pullButton;
  Ref<BoxCollider> _touchArea;
  Vec3 _pouchRest{0};
  Callback<float> _onShoot;
  Callback<> _onWarning;
  bool _warningsEnabled = false, _inputStarted = false;
  float _lastTouchY = 0, _pullAmount = 0;
  long _lastHapticFrame = 0;
  Tween _swing;
  FIELDS(InteractableObject, _ball, _pouch, _leftPost, _rightPost, _leftBand, _rightBand, _pullButton, _touchArea)
};
}  // namespace game
