/*
 * Hands the typed text to the callback when the continue button is tapped, provided that there is
 * some text and a connection.
 */
#include "ui/dialogs/system/LogDetailDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "system/DeviceUtils.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(LogDetailDialog);

void LogDetailDialog::Initialize(Callback<std::string> onDetailSetSuccess) {
  _onDetailSetSuccess = std::move(onDetailSetSuccess);
  _continueButton->AssignAction({this, [this] { TrySetDetail(); }});
  _inputField->Focus();
}
void LogDetailDialog::TrySetDetail() {
  // An empty field returns before Close, so the tester can still type. Past this check, the dialog
  // closes with or without a connection.
  if (_inputField->Text().empty()) return Scenes::Instance().ShowFloatingMessage("Enter detail");
  if (NetworkUtils::IsThereConnection())
    _onDetailSetSuccess(_inputField->Text());
  else
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  Close();
}
}  // namespace game
