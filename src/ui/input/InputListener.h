#pragma once
#include "engine/core/Event.h"
#include "engine/input/Input.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
class InteractableObject;
class ScrollTarget;

// Turns touches into points of the world and raises events for them. It follows one finger at a time. When that finger
// is lifted, it follows the second one.
class InputListener final : public ComponentService<InputListener, ServiceScopeType::ApplicationScope> {
 public:
  void Update() override;

  // A point in the camera's plane; what it touches lies along Direction().
  Event<Vec3> TouchStarted, TouchMoved, TouchStationary, TouchEnded;
  // Raised when the system has taken the touch away, for example for a call.
  Event<Vec3> TouchEngineCancelled;
  Event<> BackButtonPressed;

  // Raised by the input service of the open scene when it has handled the touch: the first event with the list that
  // scrolls, the second one with the object on which the touch ended, the list that was scrolled, or null.
  Event<ScrollTarget*> OnScrollableAreaScrolled;
  Event<InteractableObject*> OnAnyTouchEnded;

  LockCounter BackButtonLock{"BackButtonLock"};
  static Vec3 Direction();

  // While the returned hold exists, neither touches nor the back key reach the game. A touch that is under way is
  // cancelled.
  LockHold Hold();
  bool IsLocked() const { return _lock.IsLocked(); }

 private:
  void Report(TouchPhase phase, Vec2 pixel);
  LockCounter _lock{"InputListenerLock"};
  bool _isTouched = false;
  Vec2 _lastPixel{0};
};
}  // namespace game
