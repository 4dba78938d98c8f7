#pragma once
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
class GenericTooltipDisplay;
class InteractableObject;

// Sees to it that one tooltip is open at a time, and closes it when the player touches anything else or scrolls.
class TooltipInputDetectionService final
    : public Service<TooltipInputDetectionService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();

  // Closes the open tooltip. Returns false if the new one comes from the same button: a second tap only closes.
  bool TryRegister(GenericTooltipDisplay& tooltip);
  void Deregister(const GenericTooltipDisplay& tooltip);
  // For code that moves away what the open tooltip points at, for example a page that is swiped.
  void CloseTooltip();

  // While a lesson holds this, touches do not close the tooltip.
  LockHold HoldDetection() { return _tooltipDetectionLock.Hold(); }

 private:
  void OnTouched(const InteractableObject* touched);

  Ref<GenericTooltipDisplay> _activeTooltip;
  LockCounter _tooltipDetectionLock{"TooltipDetectionLock"};
  Subscription _touchEnded, _scrolled;
};
}  // namespace game
