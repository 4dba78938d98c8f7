#pragma once
#include <functional>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "foundation/Namespace.h"

namespace game {
class BaseItem;

// Plays a match level by itself, for demos and tests: with real touches, and only by what can be seen. Call Step once
// before each frame.
class ScriptedPlayer {
 public:
  // `pause` is the time from one tap to the next in seconds, at least two frames. `choose` returns the item to tap, or
  // null to wait.
  explicit ScriptedPlayer(float pause = 0.5f, std::function<BaseItem*()> choose = Choose)
      : _pause(pause), _choose(std::move(choose)) {}
  void Step();

  // What a careful player would take now; null when nothing can be reached.
  static BaseItem* Choose();
  // Whether the item can be tapped, and at which pixel: nothing else may lie over its middle.
  static bool IsInSight(const BaseItem& item, Vec2& pixel);

 private:
  const float _pause;
  const std::function<BaseItem*()> _choose;
  double _nextTap = 0;
  bool _isTouching = false;
  Vec2 _pixel{0};
};
}  // namespace game
