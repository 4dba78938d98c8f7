#pragma once
#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
class RescueLevelMatchItem;

// Plays a rescue level by itself, with a real finger and by what can be seen: for demos and for tests. Call Step once
// before each frame.
class RescuePlayer {
 public:
  // Seconds from one tap to the next, and to find things of another kind.
  explicit RescuePlayer(float pause = 0.55f, float search = 0.8f) : _pause(pause), _search(search) {}
  void Step();

  // A thing of the kind that was begun, or else of the kind of which most are in sight. Null if nothing is in sight.
  static RescueLevelMatchItem* Choose();

 private:
  const float _pause, _search;
  double _nextTap = 0;
  bool _isTouching = false;
  Vec2 _pixel{0};
};
}  // namespace game
