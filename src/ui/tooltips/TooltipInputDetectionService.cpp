#include "ui/tooltips/TooltipInputDetectionService.h"

#include "foundation/scopes/Scenes.h"
#include "ui/input/InputListener.h"
#include "ui/input/InputService.h"
#include "ui/interactables/ScrollTarget.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
void TooltipInputDetectionService::Initialize() {
  auto& listener = InputListener::Instance();
  _touchEnded = listener.OnAnyTouchEnded.Subscribe({this, [this](InteractableObject* touched) { OnTouched(touched); }});
  _scrolled = listener.OnScrollableAreaScrolled.Subscribe({this, [this](ScrollTarget* area) { OnTouched(area); }});
}

bool TooltipInputDetectionService::TryRegister(GenericTooltipDisplay& tooltip) {
  const Ref<GenericTooltipDisplay> open = _activeTooltip;
  const bool isSecondTap =
      open && open->SourceInteractable() && open->SourceInteractable() == tooltip.SourceInteractable();
  CloseTooltip();
  if (isSecondTap) return false;
  _activeTooltip = &tooltip;
  return true;
}
void TooltipInputDetectionService::Deregister(const GenericTooltipDisplay& tooltip) {
  if (_activeTooltip == &tooltip) _activeTooltip = nullptr;
}

void TooltipInputDetectionService::CloseTooltip() {
  if (_activeTooltip) _activeTooltip->DestroyTooltip();
}

// A touch on the button that has opened the tooltip is ignored here, because its click closes the tooltip.
void TooltipInputDetectionService::OnTouched(const InteractableObject* touched) {
  const auto* scenes = Scenes::Find();
  const InputService* input = scenes ? scenes->ActiveInput() : nullptr;
  if (!_activeTooltip || _tooltipDetectionLock.IsLocked() || (input && input->IsInputLocked())) return;
  if (touched && (_activeTooltip->SourceInteractable() == touched || _activeTooltip->Holds(*touched))) return;
  CloseTooltip();
}
}  // namespace game
