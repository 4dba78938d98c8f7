#pragma once
#include "engine/core/Event.h"
#include "engine/input/Input.h"
#include "foundation/scopes/Service.h"

namespace game {
// Turns what the fingers do into points of the world, and tells whoever listens. Follows one finger at a time; when it
// is lifted, the second one takes over.
class InputListener final : public ComponentService<InputListener, ServiceScopeType::ApplicationScope> {
 public:
  void Update() override;

  // A point in the camera's plane; what it touches lies along Direction().
  Event<Vec3> TouchStarted, TouchMoved, TouchStationary, TouchEnded;
  // The system has taken the touch away.
  Event<Vec3> TouchEngineCancelled;
  Event<> BackButtonPressed;
  static Vec3 Direction();

  // Not counted: one unlock undoes any number of locks. A touch that is under way ends as cancelled.
  void Lock(bool state);
  void ResetLock() { Lock(false); }
  bool IsLocked() const { return !_isListening; }

 private:
  void Report(TouchPhase phase, Vec2 pixel);
  bool _isListening = true, _isTouched = false;
  Vec2 _lastPixel{0};
};
}  // namespace game
