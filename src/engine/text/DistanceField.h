#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// A straight piece of a shape's outline. What the outline runs around lies inside the shape.
struct OutlinePiece {
  Vec2 From, To;
};

// The distance of each pixel from the edge of a shape. A shape that is drawn from this is sharp at every size, and an
// outline around it is only another distance.
struct DistanceField {
  // The distances, in pixels, that the lowest and the highest byte stand for: outwards and inwards.
  static constexpr float Outside = 10, Inside = 4;

  int Width = 0, Height = 0;
  Vec2 LowerLeft{0};            // in the units of the outline, a pixel each
  std::vector<uint8_t> Pixels;  // rows from above

  // `weight` makes the shape thicker, by as many pixels on each side.
  static DistanceField Draw(std::vector<OutlinePiece> outline, float weight);
};
}  // namespace engine
