#pragma once
#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// Sparks that carry time from a clock to the timer, which runs up when the last of them has arrived. Meanwhile the
// player is not offered to buy time. They end with the try at the level.
class TimeTrails {
 public:
  // From a clock on the board, from one that was brought along, and from one that was bought in an offer to go on.
  enum class Source { Board, Stage, Offer };
  static void Fly(Source source, Vec3 from, int seconds, float speed);
};
}  // namespace game
