#pragma once
#include <functional>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "foundation/Namespace.h"

namespace game {
class BaseItem;

// Plays a match level by itself, with a real finger and by what can be seen: for demos and for tests. Call Step once
// before each frame.
class ScriptedPlayer {
 public:
  // Seconds from one tap to the next, at least two frames, and what is taken: nothing while that answers null.
  explicit ScriptedPlayer(float pause = 0.5f, std::function<BaseItem*()> choose = Choose)
      : _pause(pause), _choose(std::move(choose)) {}
  void Step();

  // What a careful player would take now; null when nothing can be reached.
  static BaseItem* Choose();
  // Where a finger finds it; none while something else lies over its middle.
  static bool IsInSight(const BaseItem& item, Vec2& pixel);

 private:
  const float _pause;
  const std::function<BaseItem*()> _choose;
  double _nextTap = 0;
  bool _isTouching = false;
  Vec2 _pixel{0};
};
}  // namespace game
