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
// how long. While a mode runs, it shows the time that is left.
class ItemHuntBoostBar final : public Component {
 public:
  // Fills up from where the player has last seen the bar. With `isActivation` it waits there for Activate.
  void Initialize(bool isActivation);
  // Shows the bar as it was at the end of the event.
  void ShowResult();
  // The bar fills up, and the mode begins.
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
  float _bottom = 0;              // lower edge of the filling
  Ref<SceneObject> _head, _glow;  // the glow turns while a mode runs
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
