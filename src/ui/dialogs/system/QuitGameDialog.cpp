#include "ui/dialogs/system/QuitGameDialog.h"

#include "engine/Engine.h"
#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(QuitGameDialog);

void QuitGameDialog::Open() {
  auto& dialog = DialogService::Instance().CreateDialog<QuitGameDialog>("Dialogs/QuitGameDialog");
  dialog.Initialize();
  dialog.Show();
}
void QuitGameDialog::Initialize() {
  _yesButton->AssignAction([] { Engine::Instance().Quit(); });
  for (const auto& button : {_noButton, _quitButton}) button->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
