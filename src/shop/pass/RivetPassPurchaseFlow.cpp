#include "shop/pass/RivetPassPurchaseFlow.h"

#include "backend/GameBackendService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/DelayedRewardService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/ShopSale.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/pass/RivetPassAnalytics.h"
#include "shop/pass/RivetPassCommands.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassPurchaseCompletedDialog.h"
#include "shop/pass/RivetPassPurchaseDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
RivetPassEventService& Pass() {
  return RivetPassEventService::Instance();
}

class RivetPassPurchaseFlowController final : public BasePurchaseFlowController {
  Routine ConfirmPurchase(StepwiseResult<bool> isConfirmed) override {
    const StepwiseResult<bool> answer;
    const Ref dialog = &RivetPassPurchaseDialog::Open(Request().Trigger, !IsFromBanner(),
                                                      {this, [answer] { answer.SetResult(true); }});
    co_await Until([dialog, answer] { return !dialog || answer.IsCompleted(); });
    if (!answer.Result()) co_return;
    isConfirmed.SetResult(Pass().ShouldShowPurchaseEntry());
    if (!isConfirmed.Result()) Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("rivet_pass_ended_warning"));
  }
  std::string GetStoreSelectionTitle() const override { return FastLocalize::Get("rivet_pass"); }
  Routine AskServer(StepwiseResult<bool> maySell) override {
    if (!BillingAPIService::HasServer()) co_return maySell.SetResult(true);
    const StepwiseResult<bool> answer;
    GameBackendService::Instance().Send(std::make_shared<GetPassStateCommand>(
        Pass().CurrentEventId(), Callback<bool>{this, [answer](bool isKnown) { answer.SetResult(isKnown); }}));
    co_await Answered(answer);
    maySell.SetResult(answer.Result() && !Pass().IsPremium());
    if (!maySell.Result())
      LogManager::LogWarning(LogTag::RivetPass, "{}",
                             answer.Result()
                                 ? fmt::format("Rivet Pass with id {0} already purchased! Cancelling purchase flow.",
                                               Pass().CurrentEventId())
                                 : "Cancelling purchase flow, the server has not told the state of the Rivet Pass.");
  }
  Routine ShowResult(BillingResult result, int bonusCoins) override {
    if (result != BillingResult::Success) co_return co_await BasePurchaseFlowController::ShowResult(result, bonusCoins);
    GameAnalytics::SendRivetPassActivateData(GetRivetPassInfo(), Request().From);
    RivetPassPurchaseCompletedDialog::Open(bonusCoins);
    co_await Until(
        [] { return !DialogService::Instance().IsDialogWithTypeActive<RivetPassPurchaseCompletedDialog>(); });
  }
  // What the pass brings is celebrated on the home page. Bonus coins don't fly, and count at once.
  void PlayClaimAnimation(int bonusCoins) override {
    if (!PurchaseClaimOperationsService::IsHomeOpen()) return;
    DelayedRewardService::Instance().TakeOver(InventoryType::Coin, bonusCoins).Release();
    DialogService::Instance().CloseAllDialogsSilent();
    MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, true, PageTriggerSourceType::ShopPurchase);
  }
  bool IncludesEgo() const override { return true; }
};
const Listed<PurchaseKind> Kind{{ShopPackageType::RivetPass, PurchaseKind::Flow<RivetPassPurchaseFlowController>,
                                 [](int64_t) { return Pass().ActivatePremiumPass(); }}};

ShopPackage MakePackage() {
  const auto package = std::make_shared<RivetPassPackage>();
  package->OfferId = Pass().CurrentEventId();
  package->Priorities = Pass().Data().Priorities();
  return package;
}
bool IsOfferedFor(const ShopPlace& place) {
  using enum ShopTrigger;
  const ShopTrigger trigger = place.Trigger;
  return trigger == Shop || trigger == RefillPrelevel || trigger == RefillLevelRetry || trigger == RefillLifePanel ||
         trigger == TimeEGO || trigger == SpaceEGO || (trigger == Inbox && place.IsBannerRow());
}

ShopPackage FindPass(const std::string& productId) {
  return productId == RivetPassPackage::Product && Pass().CurrentPass() ? MakePackage() : nullptr;
}
void AddPass(const ShopPlace& place, std::vector<ShopEntry>& entries) {
  if (!Pass().ShouldShowPurchaseEntry() || !IsOfferedFor(place)) return;
  const auto& views = Pass().Protoforms();
  const ShopPackage package = MakePackage();
  const bool isEgo = place.Trigger == ShopTrigger::TimeEGO || place.Trigger == ShopTrigger::SpaceEGO;
  if (place.IsBannerRow())
    entries.push_back(
        {package, isEgo ? views.EgoBanner : views.OutOfLivesBanner, package->Priorities.Banner(place.Trigger)});
  else
    entries.push_back({package, views.ShopPassEntry, package->Priorities.ShopEntry});
}
const Listed<ShopSale> Sale{{ShopSale::Place::RivetPass, FindPass, AddPass}};
}  // namespace

void BuyPremiumPass(const std::string& from) {
  if (Pass().ShouldShowPurchaseEntry())
    BasePurchaseFlowController::Start({MakePackage(), ShopType::OfferDialog, ShopTrigger::Shop, from, from});
}
}  // namespace game
