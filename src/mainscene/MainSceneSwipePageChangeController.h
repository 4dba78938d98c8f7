#pragma once
#include <array>

#include "foundation/Namespace.h"

namespace game {
// Drags the pages of the home screen with a finger. When it lets go, a long or quick drag leads to the next page, any
// other one back to where it began.
class MainSceneSwipePageChangeController {
 public:
  // Positions are points of the world.
  void OnTouchStarted(Vec3 position);
  // Also called while the finger rests, so that a finger which stops before it lifts does not throw the pages.
  void OnTouchMoved(Vec3 position);
  void OnTouchEnded(Vec3 position);

  // Ends the drag: the finger moves nothing until it comes down again.
  void ResetSwipe() { *this = {}; }
  // The same, and slides to this page if the finger has dragged the pages.
  void CancelSwipe(int pageIndex);
  // Whether the finger goes to the side rather than up or down.
  bool GoesAcross(Vec3 position) const;
  bool HasPageSwipeStarted() const { return _hasStarted; }

 private:
  bool _isTouching = false, _hasStarted = false;
  float _startX = 0, _lastX = 0;  // relative to the camera, which moves along the pages
  float _startY = 0;
  std::array<float, 2> _lastDifferences{};  // per sixtieth of a second, in the last two frames
};
}  // namespace game
