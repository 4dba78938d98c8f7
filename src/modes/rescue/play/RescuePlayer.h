#pragma once
#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
class RescueLevelMatchItem;

// Plays a rescue level by itself, for demos and tests: with real touches, and only by what can be seen. Call Step once
// before each frame.
class RescuePlayer {
 public:
  // `pause` is the time from one tap to the next in seconds. After a match, `search` is added to find another kind.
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
