/*
 * Keeps two bars to play, a country restriction and a ban, as stored flags, and opens or closes
 * the matching dialogs. The handlers for server answers update the flag first, and the TryShow
 * methods read it back, so they can be called again whenever a dialog may have been closed.
 */
#include "startup/gates/AccessUtils.h"

#include "database/dao/GeneralDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "player/PlayerChange.h"
#include "startup/gates/BlockingDialogs.h"
#include "startup/scenes/SceneManager.h"
#include "ui/dialogs/DialogService.h"

namespace game {
template <class T>
static void ShowOnce(const char* path) {
  // The callers can run again while the dialog is still open; the check by type keeps a second
  // copy from opening.
  auto& dialogs = DialogService::Instance();
  if (!dialogs.IsDialogWithTypeActive<T>()) dialogs.CreateDialog<T>(path).Show();
}
// The player has no other way past such a dialog.
template <class T>
static void Release() {
  if (T* dialog = DialogService::Instance().GetOpenedTopDialog<T>()) dialog->Close();
}

void CountryRestrictionUtils::OnCountryRestrictionResponseReceived() {
  KeyPrefsUtils::IsCountryRestricted.Set(true);
  TryShowCountryRestrictionPopup();
}
void CountryRestrictionUtils::OnAnswerReceived() {
  if (KeyPrefsUtils::IsCountryRestricted()) KeyPrefsUtils::IsCountryRestricted.Set(false);
  Release<CountryRestrictionDialog>();
}
void CountryRestrictionUtils::TryShowCountryRestrictionPopup() {
  if (KeyPrefsUtils::IsCountryRestricted()) ShowOnce<CountryRestrictionDialog>("Dialogs/CountryRestrictionDialog");
}

void FullBanUtils::OnFullBanResponseReceived(bool isBanned) {
  auto& stored = GeneralDao::Instance().IsFullBanned;
  if (stored() != isBanned) stored.Set(isBanned);
  if (!isBanned) Release<FullBannedDialog>();
  TryShowFullBanDialog();
}
void FullBanUtils::TryShowFullBanDialog() {
  const bool isStarting = !SceneManager::Instance().ActiveScene();  // the next scene asks again
  if (isStarting || !GeneralDao::Instance().IsFullBanned()) return;
  // If an earlier player could be brought back, the scopes restart for him and the dialog is not
  // needed.
  if (PlayerChange::GoBack()) return ScopeManager::Instance().WaitAndRestart();
  ShowOnce<FullBannedDialog>("Dialogs/FullBannedDialog");
}
}  // namespace game
