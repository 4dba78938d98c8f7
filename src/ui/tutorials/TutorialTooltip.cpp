#include "ui/tutorials/TutorialTooltip.h"

#include "engine/scene/ComponentClass.h"
#include "ui/tooltips/GenericTooltipDisplay.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(TutorialTooltip);

void TutorialTooltip::ShowTooltip(const std::string& text, Vec3 targetPosition, Vec2 maxSize, const Look& look) {
  HideTooltip();
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.Parent = &Object(),
       .TargetPoint = targetPosition,
       .DefaultDirection = Direction::Up,
       .Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition(Direction::Up,
                                                                               TooltipRepositionMode::Shift, Vec2(0)),
       .ArrowPointOffset = {0, 0.75f},
       .Background = TooltipBackgroundType::Yellow,
       .HasBlockerButton = false},
      text, {.Size = maxSize, .Padding = look.Padding, .MaxFontSize = look.MaxFontSize});
  tooltip.SetSorting(SortingLayer::Tutorial, 1000);
  tooltip.Show(false);
  _activeTooltip = &tooltip;
}
void TutorialTooltip::HideTooltip() {
  if (_activeTooltip) _activeTooltip->DestroyTooltip();
}
}  // namespace game
