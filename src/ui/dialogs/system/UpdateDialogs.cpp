/*
 * Both dialogs lead to the store; only the soft one also gets a button that closes it.
 */
#include "ui/dialogs/system/UpdateDialogs.h"

#include "engine/device/Device.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/Constants.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ForcedUpdateDialog);
COMPONENT(SoftUpdateDialog);

static void OpenStore() {
  Device::Instance().OpenLink(Constants::StoreUrl());
}

void ForcedUpdateDialog::Initialize() {
  // Opening the store does not close the dialog, so it still covers the game afterwards.
  _updateButton->AssignAction([] { OpenStore(); });
}
void SoftUpdateDialog::Initialize() {
  _updateButton->AssignAction([] { OpenStore(); });
  _closeButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
