#pragma once
#include <functional>

#include "foundation/helpers/Direction.h"

namespace game {
class GenericTooltipDisplay;

// The point on the balloon from which the position of its arrow is measured.
enum class TooltipArrowAnchorType { Center, Left, Right };
// How a balloon that sticks out sideways gets back: it flips to the other side of its arrow, or shifts along it.
enum class TooltipRepositionMode { Flip, Shift };

// How a balloon hangs on its arrow.
struct TooltipPlacement {
  Direction VerticalDirection = Direction::Down;  // the side of the target on which it is: Up or Down
  TooltipArrowAnchorType ArrowPositionAnchor = TooltipArrowAnchorType::Center;
  float ArrowPositionFromAnchor = 0;
};
using TooltipRepositionFunc = std::function<TooltipPlacement(const GenericTooltipDisplay&)>;

// Keeps tooltips inside the screen or a box. Heights and places are measured from the middle of the screen.
class GenericTooltipRepositionUtils {
 public:
  // Keeps the tooltip on the screen. Above the height `verticalFlipThreshold` balloons open downwards, and below it
  // upwards, unless a direction is given.
  static TooltipRepositionFunc CalculateTooltipReposition(Direction overridingVerticalDirection = Direction::None,
                                                          TooltipRepositionMode mode = TooltipRepositionMode::Shift,
                                                          Vec2 padding = {0.2f, 0}, float verticalFlipThreshold = 0);
  // Keeps the tooltip in a box of that size around `boundingPivot`.
  static TooltipRepositionFunc CalculateTooltipReposition(Vec2 boundingPivot, Vec2 boundingSize,
                                                          Direction overridingVerticalDirection,
                                                          TooltipRepositionMode mode, float verticalFlipThreshold);
  // The rule itself.
  static TooltipPlacement CalculateTooltipReposition(const GenericTooltipDisplay& tooltip, TooltipRepositionMode mode,
                                                     const Rect& bounding, float verticalFlipThreshold);
};
}  // namespace game
