#pragma once
#include <functional>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A number that counts up on the screen with ticking sounds, for all bars that fill.
struct TickingFill {
  float From, To;
  float Seconds;
  float Whole = To;         // the value of the full bar
  float TickEach = 0.075f;  // one tick for each such share of Whole
};
// `show` draws each value. It may refer to `owner`, because the tween ends with the owner.
Tween FillWithTicks(Life& owner, const TickingFill& fill, std::function<void(float value)> show);
}  // namespace game
