/*
 * Ties the coin counter to a dialog with a price: showing or activating the dialog shows it,
 * deactivating hides it. HasPrice is asked each time, so the answer may change in between.
 */
#include "ui/dialogs/PayingDialog.h"

#include "ui/dialogs/DialogService.h"

namespace game {
static constexpr float CoinPanelVerticalOffset = 2.882f;

void PayingDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay);
  if (HasPrice()) DialogService::Instance().ShowCoinPanelInstant(CoinPanelVerticalOffset);
}
void PayingDialog::SetActiveState(bool state) {
  DialogBase::SetActiveState(state);
  if (!HasPrice()) return;
  auto& dialogs = DialogService::Instance();
  state ? dialogs.ShowCoinPanelInstant(CoinPanelVerticalOffset) : dialogs.HideCoinPanelInstant();
}
}  // namespace game
