#include "app/demo/HomeTour.h"
#include "database/dao/GeneralDao.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/data/LevelDataService.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/pass/RivetPassPurchaseCompletedDialog.h"
#include "social/account/AccountDialogs.h"
#include "social/account/TermsOfServiceDialogs.h"
#include "startup/gates/BlockingDialogs.h"
#include "startup/gates/TermsOfServiceUtils.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/gates/VersionUpdateUtils.h"
#include "startup/scenes/SceneManager.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/NoInternetConnectionDialog.h"
#include "ui/dialogs/system/UpdateDialogs.h"

using namespace engine;
using game::DialogService;

static void OpenOfflineMessage() {
  DialogService::Instance().OpenDialog<game::NoInternetConnectionDialog>("Dialogs/NoConnectionDialog",
                                                                         game::Callback<>());
}
static void OpenTermsWarning() {
  DialogService::Instance().OpenDialog<game::TermsOfServiceWarningDialog>(
      "Dialogs/TermsOfService/TermsOfServiceWarningDialog", game::TermsOfServiceUtils::GetWarningTexts("{}"));
}

// Messages that hardly any player ever sees, so that they have to be looked at here.
void HomeTour::ShowMessages() {
  using State = game::PurchaseResultDialog::State;
  const auto purchase = [](State state, int bonusCoins = 0) {
    return [=] { game::PurchaseResultDialog::Open(state, game::ShopPackageType::Coin, bonusCoins, {}); };
  };
  const auto login = [](const char* path) {
    return
        [path] { DialogService::Instance().OpenDialog<game::LoginResultDialog>(path, game::AccountDialog::Attempt()); };
  };
  constexpr int bonusCoins = 1200;
  ShowEach(
      {{"message-bought", purchase(State::Success, bonusCoins)},
       {"message-pass", [] { game::RivetPassPurchaseCompletedDialog::Open(bonusCoins); }},
       {"message-unpaid", purchase(State::Canceled)},
       {"message-failed", purchase(State::Failed)},
       {"message-arrived", purchase(State::Retry)},
       {"message-offline", purchase(State::NoConnection)},
       {"message-offline", OpenOfflineMessage},
       {"message-signed-in", login("Dialogs/Login/LoginSuccessDialog_Google")},
       {"message-signed-out", login("Dialogs/Login/SignInAgainDialog")},
       {"message-deleted", login("Dialogs/AccountDeletion/AccountDeletedDialog")},
       {"message-terms", OpenTermsWarning},
       {"message-clock",
        [] { DialogService::Instance().OpenDialog<game::TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog"); }},
       {"message-update", game::VersionUpdateUtils::ShowForcedUpdateDialog},
       {"message-banned",
        [] { DialogService::Instance().CreateDialog<game::FullBannedDialog>("Dialogs/FullBannedDialog").Show(); }}});
}

// The player runs out of time, hears what he would lose, and gives up.
void HomeTour::LoseLevel() {
  if (!game::LevelDataService::Instance().LoadCurrentLevel()) return;
  game::SceneManager::Instance().OpenGameplayScene();
  FinishSceneChange();
  Run(5);                                               // the boosters that he has brought add some time
  game::GeneralDao::Instance().SetFreeEgoAsClaimed(0);  // a free offer to go on cannot be declined
  game::GameTimerService::Instance().OverrideTimerData(100, 1);
  Run(3);
  const auto& dialogs = DialogService::Instance();
  for (int pages = 0; pages < 4 && !dialogs.GetOpenedTopDialog<game::LevelLostDialog>(); ++pages) {
    Picture("lost");
    if (auto* offer = dialogs.CurrentDialog()) offer->CloseByBackButton();
    Run(1.5);
  }
  Picture("lost");
}
