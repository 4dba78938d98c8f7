#include "startup/gates/AccessUtils.h"

#include "foundation/app/KeyPrefsUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/BlockingDialogs.h"

namespace game {
template <class T>
static void ShowOnce(const char* path) {
  auto& dialogs = DialogService::Instance();
  if (!dialogs.IsDialogWithTypeActive<T>()) dialogs.CreateDialog<T>(path).Show();
}

void CountryRestrictionUtils::OnCountryRestrictionResponseReceived() {
  KeyPrefsUtils::IsCountryRestricted.Set(true);
  TryShowCountryRestrictionPopup();
}
void CountryRestrictionUtils::TryShowCountryRestrictionPopup() {
  if (KeyPrefsUtils::IsCountryRestricted()) ShowOnce<CountryRestrictionDialog>("Dialogs/CountryRestrictionDialog");
}

void FullBanUtils::OnFullBanResponseReceived(bool isBanned) {
  if (isBanned) ShowFullBanDialog();  // PENDING(database): store the verdict as GeneralDao.IsFullBanned, before this
}
void FullBanUtils::TryShowFullBanDialog() {
  const bool isBanned = false;  // PENDING(database): GeneralDao.IsFullBanned
  if (isBanned) ShowFullBanDialog();
}
void FullBanUtils::ShowFullBanDialog() {
  ShowOnce<FullBannedDialog>("Dialogs/FullBannedDialog");
}
}  // namespace game
