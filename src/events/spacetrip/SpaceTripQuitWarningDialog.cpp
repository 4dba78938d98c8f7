#include "events/spacetrip/SpaceTripQuitWarningDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SpaceTripQuitWarningDialog);

void SpaceTripQuitWarningDialog::Open(int ballAmount, Callback<> onQuit) {
  auto& dialog = DialogService::Instance().CreateDialog<SpaceTripQuitWarningDialog>(
      "Dialogs/SpaceTrip/SpaceTripQuitWarningDialog");
  dialog.Initialize(ballAmount, std::move(onQuit));
  dialog.Show(true, true);
}
void SpaceTripQuitWarningDialog::Initialize(int ballAmount, Callback<> onQuit) {
  _ballAmountText->SetText(LocalizationUtils::GetLocalizedAmountText(ballAmount));
  for (const auto& button : {_closeButton, _stayButton}) button->AssignAction({this, [this] { Close(); }});
  _quitButton->AssignAction({this, [this, onQuit = std::move(onQuit)] {
    Close();
    onQuit();
  }});
}
}  // namespace game
