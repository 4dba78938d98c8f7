#include "ui/input/InputListener.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/ApplicationStateService.h"

namespace game {
COMPONENT(InputListener, -100);  // updated first, so that other components see the touches of this frame

Vec3 InputListener::Direction() {
  return Camera::Main()->Object().Forward();
}

void InputListener::Update() {
  const auto& input = Input::Instance();
  const auto touches = input.Touches();  // copied, because a click may cancel all touches
  if (!touches.empty()) {
    const Touch& first = touches[0];
    // On a slow phone most of a quick swipe may lie between the last two frames. It is a swipe all the same, and no tap.
    // A finger that only slips as it leaves takes what it has touched.
    const float swipe = 0.1f * float(Screen::Instance().Width());
    if (_isTouched && first.Phase == TouchPhase::Ended && glm::distance(first.Pixel, _lastPixel) > swipe)
      Report(TouchPhase::Moved, first.Pixel);
    Report(first.Phase, first.Pixel);
    const bool handsOver = touches.size() > 1 && first.Phase == TouchPhase::Ended &&
                           touches[1].Phase != TouchPhase::Cancelled &&
                           !ApplicationStateService::Instance().DoubleInputLock.IsLocked();
    if (handsOver) {
      Report(TouchPhase::Began, touches[1].Pixel);
      if (touches[1].Phase == TouchPhase::Ended) Report(TouchPhase::Ended, touches[1].Pixel);
    }
  }
  if (!IsLocked() && !BackButtonLock.IsLocked() && input.IsPressed(Key::Back)) BackButtonPressed();
}

void InputListener::Report(TouchPhase phase, Vec2 pixel) {
  const Camera* camera = Camera::Main();
  if (IsLocked() || !camera) return;
  _isTouched = phase != TouchPhase::Ended && phase != TouchPhase::Cancelled;
  _lastPixel = pixel;
  const Vec3 point = camera->ScreenToWorld(pixel);
  switch (phase) {
    case TouchPhase::Began:
      return TouchStarted(point);
    case TouchPhase::Moved:
      return TouchMoved(point);
    case TouchPhase::Stationary:
      return TouchStationary(point);
    case TouchPhase::Ended:
      return TouchEnded(point);
    case TouchPhase::Cancelled:
      return TouchEngineCancelled(point);
  }
}

LockHold InputListener::Hold() {
  if (_isTouched) Report(TouchPhase::Cancelled, _lastPixel);
  return _lock.Hold();
}
}  // namespace game
