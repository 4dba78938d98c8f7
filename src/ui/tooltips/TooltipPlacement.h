#pragma once
#include <functional>

#include "foundation/helpers/Direction.h"

namespace game {
class GenericTooltipDisplay;

// The place on the balloon from which that of its arrow is measured.
enum class TooltipArrowAnchorType { Center, Left, Right };
// How a balloon comes back that sticks out sideways: it opens to the other side of its arrow, or slides along it.
enum class TooltipRepositionMode { Flip, Shift };

// How a balloon hangs on its arrow.
struct TooltipPlacement {
  Direction VerticalDirection = Direction::Down;  // the side of the target on which it is: Up or Down
  TooltipArrowAnchorType ArrowPositionAnchor = TooltipArrowAnchorType::Center;
  float ArrowPositionFromAnchor = 0;
};
using TooltipRepositionFunc = std::function<TooltipPlacement(const GenericTooltipDisplay&)>;

// Rules by which tooltips come back from the edges. Heights and places are measured from the middle of the screen.
class GenericTooltipRepositionUtils {
 public:
  // Keeps it on the screen. `verticalFlipThreshold` is the height above which balloons open downwards, and below which
  // upwards, unless a direction is given.
  static TooltipRepositionFunc CalculateTooltipReposition(Direction overridingVerticalDirection = Direction::None,
                                                          TooltipRepositionMode mode = TooltipRepositionMode::Shift,
                                                          Vec2 padding = {0.2f, 0}, float verticalFlipThreshold = 0);
  // Keeps it in a box of that size around `boundingPivot`.
  static TooltipRepositionFunc CalculateTooltipReposition(Vec2 boundingPivot, Vec2 boundingSize,
                                                          Direction overridingVerticalDirection,
                                                          TooltipRepositionMode mode, float verticalFlipThreshold);
  // The rule itself.
  static TooltipPlacement CalculateTooltipReposition(const GenericTooltipDisplay& tooltip, TooltipRepositionMode mode,
                                                     const Rect& bounding, float verticalFlipThreshold);
};
}  // namespace game
