#pragma once
#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// Sparks that carry time from a clock to the timer, which runs up when the last of them has arrived. Until then nobody
// is offered to buy time. A try at the level that ends takes them with it.
class TimeTrails {
 public:
  // From a clock on the board, from one that was brought along, and from one that was bought in an offer to go on.
  enum class Source { Board, Stage, Offer };
  static void Fly(Source source, Vec3 from, int seconds, float speed);
};
}  // namespace game
