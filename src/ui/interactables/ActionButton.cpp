#include "ui/interactables/ActionButton.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(ActionButton);
COMPONENT(CustomScalingActionButton);
COMPONENT(DeactivatableActionButton);
COMPONENT(GenericActionButton);
COMPONENT(ImpassableActionButton);
COMPONENT(RuntimeButton);

ActionButton::ActionButton() : _clickSound(AudioTag::UI_Click) {}
bool ActionButton::TryClick() {
  if (!CanBeTouched() || IsInputLocked()) return false;
  Click();
  return true;
}
void ActionButton::Invoke(Vec2) {
  if (auto* audio = AudioService::Find(); audio && _soundEnabled) audio->Play(_clickSound);
  if (auto* haptics = HapticFeedbackService::Find(); haptics && _hapticEnabled)
    haptics->PlayHapticFeedback(HapticFeedbackType::Selection);
  const Callback<> action = _onClick;  // a copy, because the action may assign another one
  action();
}

void DeactivatableActionButton::SetButtonActiveState(bool enable) {
  for (const auto& renderer : _spriteRenderers) renderer->SetSprite(enable ? _normalSprite : _grayScaleSprite);
  for (const auto& text : _typesetterTemplates) text->UpdateMaterial(enable ? _activeFont : _disabledFont);
}
}  // namespace game
