#pragma once
#include <array>

#include "foundation/Namespace.h"

namespace game {
// Drags the pages of the home screen with a finger. When it lets go, a long or quick drag leads to the next page, any
// other one back to where it began.
class MainSceneSwipePageChangeController {
 public:
  // Points of the world.
  void OnTouchStarted(Vec3 position);
  // Also while the finger rests, which takes the force out of its throw.
  void OnTouchMoved(Vec3 position);
  void OnTouchEnded(Vec3 position);

  // The finger drags nothing until it comes down again.
  void ResetSwipe() { *this = {}; }
  // The same, and pages that it has dragged go to this one.
  void CancelSwipe(int pageIndex);
  bool HasPageSwipeStarted() const { return _hasStarted; }

 private:
  bool _isTouching = false, _hasStarted = false;
  float _startX = 0, _lastX = 0;            // before the camera, which moves with the pages
  std::array<float, 2> _lastDifferences{};  // for a sixtieth of a second, in the last two frames
};
}  // namespace game
