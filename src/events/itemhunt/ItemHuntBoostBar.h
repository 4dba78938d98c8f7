#pragma once
#include "engine/scene/RectFrame.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class DLCDialogTimer;

// The bar that the player fills with what he finds. It says how many times everything counts once it is full, and for
// how long; while a mode runs, how long still.
class ItemHuntBoostBar final : public Component {
 public:
  // Begins where the player has last seen it. With `isActivation` it waits there for Activate.
  void Initialize(bool isActivation);
  // As it was at the end of the event.
  void ShowResult();
  // It fills up, and the mode begins.
  void Activate();
  bool IsFilling() const { return _filling.IsActive(); }
  void Destroyed() override;

 private:
  bool Prepare();
  void ShowFill(float points);
  void FillTo(float points, float seconds, Callback<> onFull);
  void CountDown();
  void OnModeEnded();
  void Explain();

  Ref<RectFrame> _fill;
  float _bottom = 0;              // of what can be filled
  Ref<SceneObject> _head, _glow;  // which turns while a mode runs
  Ref<TextRenderer> _multiplierText, _countText, _timeText;
  Ref<DLCDialogTimer> _timer;
  Ref<ActionButton> _button;
  int _target = 0;
  float _shown = 0;
  Sequence _filling;
  Tween _turning;
  FIELDS(Component, _fill, _bottom, _head, _glow, _multiplierText, _countText, _timeText, _timer, _button)
};
}  // namespace game
