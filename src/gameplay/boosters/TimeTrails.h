#pragma once
#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// Sparks that carry time from a clock to the timer, which runs up when the last of them has arrived. Until then nobody
// is offered to buy time. A try at the level that ends takes them with it.
class TimeTrails {
 public:
  enum class Size { Small, Large };  // from a clock on the board, and from one of the stage
  static void Fly(Size size, Vec3 from, int seconds, float speed);
};
}  // namespace game
