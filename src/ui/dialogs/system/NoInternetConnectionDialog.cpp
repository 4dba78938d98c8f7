/*
 * Both buttons go through the overridden Close, so the callback is made in one place, after the
 * base has closed the dialog.
 */
#include "ui/dialogs/system/NoInternetConnectionDialog.h"

#include "engine/scene/ComponentClass.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(NoInternetConnectionDialog);

void NoInternetConnectionDialog::Initialize(Callback<> onClose) {
  _onClose = std::move(onClose);
  for (const auto& button : {_continueButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
}
void NoInternetConnectionDialog::Close(bool animate) {
  DialogBase::Close(animate);
  _onClose();
}
}  // namespace game
