#pragma once
#include "foundation/scopes/Service.h"

namespace game {
class BottomDialogSectionBase;
class DialogBase;

// Gives one dialog at a time a strip below it, in which an event shows itself. DialogSlots.h says which events do.
class EventBottomDialogService final : public Service<EventBottomDialogService, ServiceScopeType::ApplicationScope> {
 public:
  // Call while a dialog is initialized. `dialogHeight` is how far it reaches down from the middle of the screen.
  void RegisterDialog(DialogBase& dialog, float dialogHeight);
  // Call with the dialog's own animation; the strip follows after `delay` seconds. Does nothing without a strip.
  void TryPlayShowAnimation(float delay);
  // For the buttons on the strip.
  void CloseRegisteredDialog();

 private:
  Ref<DialogBase> _registeredDialog;
  Ref<BottomDialogSectionBase> _bottomSection;
};
}  // namespace game
