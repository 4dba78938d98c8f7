/*
 * Opens the question through the dialog service and gives its buttons their actions: one quits the
 * engine, the other two only close the dialog.
 */
#include "ui/dialogs/system/QuitGameDialog.h"

#include "engine/Engine.h"
#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(QuitGameDialog);

void QuitGameDialog::Open() {
  DialogService::Instance().OpenDialog<QuitGameDialog>("Dialogs/QuitGameDialog");
}
void QuitGameDialog::Initialize() {
  _yesButton->AssignAction([] { Engine::Instance().Quit(); });
  for (const auto& button : {_noButton, _quitButton}) button->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
