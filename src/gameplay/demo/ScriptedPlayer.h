#pragma once
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "foundation/Namespace.h"

namespace game {
class BaseItem;

// Plays a match level by itself, with a real finger and by what can be seen: for demos and for tests. Call Step once
// before each frame.
class ScriptedPlayer {
 public:
  // Seconds from one tap to the next; at least two frames.
  explicit ScriptedPlayer(float pause = 0.5f) : _pause(pause) {}
  void Step();

  // What a careful player would take now; null when nothing can be reached.
  static BaseItem* Choose();
  // Where a finger finds it; none while something else lies over its middle.
  static bool IsInSight(const BaseItem& item, Vec2& pixel);

 private:
  const float _pause;
  double _nextTap = 0;
  bool _isTouching = false;
  Vec2 _pixel{0};
};
}  // namespace game
