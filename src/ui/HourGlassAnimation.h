#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
// An hourglass whose sand runs out and which is then turned over, again and again.
class HourGlassAnimation : public Component {
 public:
  virtual void Initialize();
  // Pauses the animation while `stopped` is true.
  void OnGameTimerStopped(bool stopped) { stopped ? _sequence.Pause() : _sequence.Play(); }
  void ResetValues();
  void PlayLoopAnimation();
  void Destroyed() override { _sequence.Kill(); }

 protected:
  // How many seconds the sand takes to run out. Asked at each turn.
  virtual float GetFillTime() const = 0;

 private:
  void SetRatio(float ratio);
  Ref<SceneObject> _container;
  Ref<SpriteRenderer> _fillTop, _fillBottom;
  Sequence _sequence;
  float _ratio = 0;
  FIELDS(Component, _container, _fillTop, _fillBottom)
};

class FlashDealHourGlassAnimation : public HourGlassAnimation {
 public:
  // Stops the hourglass, because the deal is over.
  void Finish();

 protected:
  float GetFillTime() const override { return 5; }
};
}  // namespace game
