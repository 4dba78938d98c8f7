/*
 * Shows the dialog for players who are too young and lets them read the terms and the privacy page
 * from it.
 */
#include "social/legal/AgeRestrictionDialog.h"

#include "engine/device/Device.h"
#include "engine/scene/ComponentClass.h"
#include "social/account/ConsentUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(AgeRestrictionDialog);

void AgeRestrictionDialog::Open() {
  auto& dialog = DialogService::Instance().CreateDialog<AgeRestrictionDialog>("Dialogs/Legal/AgeRestrictionDialog");
  // Comes before Show, so that the buttons have their actions when the dialog appears.
  dialog.Initialize();
  dialog.Show(false);
}
void AgeRestrictionDialog::Initialize() {
  _termsOfServiceButton->AssignAction([] { Device::Instance().OpenLink(ConsentUtils::TermsPageUrl()); });
  _privacyButton->AssignAction([] { Device::Instance().OpenLink(ConsentUtils::PrivacyPageUrl()); });
  // The check tells whether a button is locked; false keeps both links usable.
  for (const auto& button : {_termsOfServiceButton, _privacyButton}) button->AssignLockCheck([] { return false; });
}
}  // namespace game
