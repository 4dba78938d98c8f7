#include "ui/tooltips/TooltipPlacement.h"

#include "system/CameraService.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
using enum Direction;

TooltipRepositionFunc GenericTooltipRepositionUtils::CalculateTooltipReposition(Direction overridingVerticalDirection,
                                                                                TooltipRepositionMode mode,
                                                                                Vec2 padding,
                                                                                float verticalFlipThreshold) {
  return [=](const GenericTooltipDisplay& tooltip) {
    const auto& camera = CameraService::Instance();
    const Vec2 size = Vec2(camera.ScreenWidth(), camera.ScreenHeight()) - padding;
    return CalculateTooltipReposition({0, 0}, size, overridingVerticalDirection, mode, verticalFlipThreshold)(tooltip);
  };
}
TooltipRepositionFunc GenericTooltipRepositionUtils::CalculateTooltipReposition(Vec2 boundingPivot, Vec2 boundingSize,
                                                                                Direction overridingVerticalDirection,
                                                                                TooltipRepositionMode mode,
                                                                                float verticalFlipThreshold) {
  const Vec2 corner = boundingPivot - boundingSize / 2.f;
  return [=, bounding = Rect{corner.x, corner.y, boundingSize.x, boundingSize.y}](const auto& tooltip) {
    TooltipPlacement placement = CalculateTooltipReposition(tooltip, mode, bounding, verticalFlipThreshold);
    if (overridingVerticalDirection != None) placement.VerticalDirection = overridingVerticalDirection;
    return placement;
  };
}

// All decisions are based on the balloon as it stood before.
TooltipPlacement GenericTooltipRepositionUtils::CalculateTooltipReposition(const GenericTooltipDisplay& tooltip,
                                                                           TooltipRepositionMode mode,
                                                                           const Rect& bounding,
                                                                           float verticalFlipThreshold) {
  const Rect extent = tooltip.Extent();
  TooltipPlacement placement = tooltip.Placement();
  float& arrow = placement.ArrowPositionFromAnchor;
  const float right = std::max(extent.Right() - bounding.Right(), 0.f), left = std::max(bounding.X - extent.X, 0.f);
  if (mode == TooltipRepositionMode::Shift)
    arrow += right - left;  // the balloon goes the other way, because the arrow stays on the target
  else if (right > 0 || left > 0)
    arrow = -arrow - extent.Width * GenericTooltipDisplay::SideOf(placement.ArrowPositionAnchor);

  Direction& side = placement.VerticalDirection;
  const float middle = extent.Centre().y;
  if (middle > verticalFlipThreshold) side = Down;
  if (middle < verticalFlipThreshold) side = Up;
  if (side == Up && extent.Top() > bounding.Top())
    side = Down;
  else if (side == Down && extent.Y < bounding.Y)
    side = Up;
  return placement;
}
}  // namespace game
