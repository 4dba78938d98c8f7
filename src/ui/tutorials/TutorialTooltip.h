#pragma once
#include <string>

#include "ui/tutorials/TutorialObject.h"

namespace game {
class GenericTooltipDisplay;
class InteractableObject;

// A tooltip above the dark, which stays until the lesson takes it away. Touches elsewhere close it like any other,
// unless the lesson holds TooltipInputDetectionService::HoldDetection.
class TutorialTooltip final : public TutorialObject {
 public:
  struct Look {
    float MaxFontSize = 7;
    Vec2 Padding{0.5f};
  };
  // Replaces the tooltip that is shown.
  void ShowTooltip(const std::string& text, Vec3 targetPosition, Vec2 maxSize, const Look& look);
  void ShowTooltip(const std::string& text, Vec3 targetPosition, Vec2 maxSize) {
    ShowTooltip(text, targetPosition, maxSize, {});
  }
  void HideTooltip();

 private:
  Ref<GenericTooltipDisplay> _activeTooltip;
};
}  // namespace game
