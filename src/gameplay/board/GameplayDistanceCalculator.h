#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Finds the top of the heap as the camera sees it, at most once a frame. What floats over the board follows it.
class GameplayDistanceCalculator : public Component {
 public:
  void Initialize() { _lastFrame = -1; }
  Vec3 GetTopPosition();
  // The top, moved a little towards the camera.
  Vec3 GetSafePosition();

 private:
  // True while a lesson or a throw runs: the last position stays valid then.
  bool IsDisabled() const;

  long _lastFrame = -1;
  Vec3 _lastTop{0};
};
}  // namespace game
