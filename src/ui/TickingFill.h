#pragma once
#include <functional>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A number that counts up before the player's eyes, and ticks on the way, as all bars do that fill.
struct TickingFill {
  float From, To;
  float Seconds;
  float Whole = To;         // ticks are counted in shares of this
  float TickEach = 0.075f;  // of the whole
};
// `show` draws each value. The tween is named by its owner, which `show` may refer to.
Tween FillWithTicks(Life& owner, const TickingFill& fill, std::function<void(float value)> show);
}  // namespace game
