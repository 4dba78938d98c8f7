#pragma once
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
enum class TooltipBackgroundType { Blue, Yellow };

// Where a tooltip is and how it looks, whatever it shows.
struct TooltipRules {
  InteractableObject* SourceInteractable = nullptr;  // a second tap on it closes the tooltip
  SceneObject* Parent;
  Vec3 TargetPoint;  // in the world
  // The side of the target on which the balloon is, Up or Down. The usual Reposition replaces it by the side on which
  // the screen has more room, or by the direction with which it was made.
  Direction DefaultDirection = Direction::Down;
  TooltipRepositionFunc Reposition = GenericTooltipRepositionUtils::CalculateTooltipReposition();
  TooltipArrowAnchorType ArrowPositionAnchor = TooltipArrowAnchorType::Center;
  float ArrowPosition = 0;   // from the anchor to the right
  Vec2 ArrowPointOffset{0};  // from the target, where y leads away from it; zero means the usual offset
  TooltipBackgroundType Background = TooltipBackgroundType::Blue;
  bool HasBlockerButton = true;  // a tap on the balloon closes it
  bool IsMasked = false;         // is seen only inside the mask of the list in which it stands
};

// A button in a tooltip. A click also closes the tooltip.
struct TooltipButton {
  std::string Term;
  Callback<> Action;
  std::string Template = "Kit/ButtonBlueSmall";
};

// Makes tooltips. None of them is shown yet.
class TooltipUtils {
 public:
  struct TextLook {
    Vec2 Size;  // of the balloon; its largest size if the balloon is fitted to the text
    Vec2 Padding{0.3f};
    float MaxFontSize = 4.8f;
  };
  // A balloon of that size.
  static GenericTooltipDisplay& InitializeTextTooltip(const TooltipRules& rules, const std::string& text,
                                                      const TextLook& look);
  // A balloon that is no larger than its text needs.
  static GenericTooltipDisplay& InitializeAutoSizableTextTooltip(const TooltipRules& rules, const std::string& text,
                                                                 const TextLook& look);
  // With a small button in the upper right corner, moved inwards by `buttonPositionOffset`.
  static GenericTooltipDisplay& InitializeTextTooltipWithButton(const TooltipRules& rules, const std::string& text,
                                                                const TextLook& look, Callback<> onClick,
                                                                Vec2 buttonPositionOffset = Vec2(0));
  // A column of buttons, for what can be done with the target.
  static GenericTooltipDisplay& InitializeButtonTooltip(const TooltipRules& rules,
                                                        const std::vector<TooltipButton>& buttons);
  // Anything else: a column of views, each with a RectFrame of its size. They become children of the tooltip.
  static GenericTooltipDisplay& InitializeDynamicTooltip(const TooltipRules& rules,
                                                         const std::vector<RectFrame*>& contentAddOns, Vec2 padding,
                                                         float addOnGap = 0);

  // A text for such a column.
  static RectFrame& CreateTextTooltipContentAddOn(const std::string& text, float maxFontSize, Vec2 size);
};
}  // namespace game
