#include "app/demo/HomeTour.h"

#include "levels/dialogs/OutOfLivesDialog.h"
#include "player/LifeService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/claim/PurchaseStoreSelectionDialog.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "shop/frenzy/CoinFrenzyService.h"
#include "shop/offers/SingleOfferDialog.h"
#include "shop/offers/SingleOfferService.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

using namespace engine;

// Shows the shop, opened for a look around and for a missing booster, then a special offer, the ways to get lives, and
// a purchase until the last coin has landed.
void HomeTour::GoShopping() {
  auto& dialogs = game::DialogService::Instance();
  for (const auto trigger : {game::ShopTrigger::Shop, game::ShopTrigger::MagnetBoosterPurchase}) {
    game::ShopService::Find()->TriggerShopDialog(trigger);
    Run(0.3);
    Picture("shop");
    Run(1.2);
    Picture("shop");
    dialogs.CloseAllDialogsSilent();
  }
  auto& offers = game::SingleOfferService::Instance();
  offers.TrySetupStarterOffer();
  Run(1);
  if (game::SingleOffer* offer = offers.TryGetOffer(0)) game::SingleOfferDialog::Open(*offer, game::ShopTrigger::Shop);
  Run(1);
  Picture("offer");
  dialogs.CloseAllDialogsSilent();
  game::LifeService::Instance().TryUseLife();
  game::OutOfLivesDialog::Open(game::ShownFromType::LifePanel);
  Run(1.5);
  Picture("lives");
  dialogs.CloseAllDialogsSilent();
  if (game::CoinFrenzyService::Instance().IsOpen()) ShowCoinMachine();
  game::ShopService::Find()->TriggerShopDialog(game::ShopTrigger::Shop);
  Run(1.5);
  dialogs.CurrentDialog()
      ->Object()
      .Find("Content/List/Rows/ShopBundle(Pooled)/Buy")
      ->Get<game::ActionButton>()
      ->Click();
  FinishPurchase("shop-purchase");
  Film("shop-bought", 6.6);
}

// If there are two stores, the player takes the first.
void HomeTour::FinishPurchase(const char* name) {
  Film(name, 1.2, 0.6);
  if (auto* sheet = game::DialogService::Instance().GetOpenedTopDialog<game::PurchaseStoreSelectionDialog>())
    sheet->Object().Find("Content/Buy")->Get<game::ActionButton>()->Click();
  Film(name, 1.2, 0.6);
  while (!game::DialogService::Instance().GetOpenedTopDialog<game::PurchaseResultDialog>()) Frame();
  Run(1);
  Picture(name);
  game::DialogService::Instance().CloseCurrentDialog(true);
}

// Stars fill the coin machine, and then its locks spring open.
void HomeTour::ShowCoinMachine() {
  auto& machine = game::CoinFrenzyService::Instance();
  machine.SetTutorialAsShown();
  machine.OnLevelWon(3);
  machine.OnLevelWon(3);
  game::ShopService::Find()->TriggerShopDialog(game::ShopTrigger::Shop);
  Run(1.5);
  Picture("frenzy");
  game::DialogService::Instance().CloseAllDialogsSilent();
  game::OutOfLivesDialog::Open(game::ShownFromType::LifePanel);
  Run(1.5);
  Picture("frenzy");
  game::DialogService::Instance().CloseAllDialogsSilent();
  const game::ShopPlace place{game::ShopType::OfferDialog, game::ShopTrigger::OfferDisplay};
  game::CoinFrenzyInfoDialog::Open({.Place = place});
  Film("frenzy", 2.4, 0.4);
  game::BasePurchaseFlowController::Start({machine.TryGetCoinFrenzyPackage(place.Trigger), place.Type, place.Trigger});
  FinishPurchase("frenzy-purchase");
  while (!game::DialogService::Instance().GetOpenedTopDialog<game::CoinFrenzyInfoDialog>()) Frame();
  Film("frenzy", 2, 0.25);
  game::DialogService::Instance().CloseCurrentDialog(true);
  Run(1);
}

// Stars drive in rivets, and the player takes a first reward. Then he buys the golden side.
void HomeTour::ShowSeasonPass() {
  auto& pass = game::RivetPassEventService::Instance();
  auto& dialogs = game::DialogService::Instance();
  const auto click = [&](const char* button) {
    dialogs.CurrentDialog()->Object().Find(button)->GetInTree<game::ActionButton>()->Click();
  };
  if (!pass.CurrentMeta() || !pass.IsLevelRequirementHasPassed()) return;
  pass.ShowJoinDialog();
  Run(1);
  Picture("pass");
  dialogs.CloseAllDialogsSilent();
  pass.OnInfoDialogExplained();
  for (int level = 0; level < 4; ++level) pass.OnLevelWon(3);
  pass.ShowInfoDialog(game::RivetPassInfoDialogOpenReason::Normal);
  Film("pass-rivets", 7, 0.5);
  click("Content/List/Rows/RivetPassRewardEntry/Free/Claim");
  Film("pass-rivets", 1.2, 0.4);
  click("Content/Top/Activate");
  Run(1);
  Picture("pass-golden");
  click("Content/Buy");
  while (dialogs.DialogCount() < 2) Frame();
  Run(1);
  Picture("pass-golden");
  click("Content/Buttons");
  Film("pass-golden", 10);
  click("Touch");
  Film("pass-golden", 5);
  dialogs.CloseAllDialogsSilent();
}
