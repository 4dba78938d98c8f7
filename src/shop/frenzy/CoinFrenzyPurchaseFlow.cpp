// Buying a coin frenzy: its locks spring open, and what its stars have reached is the player's.
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/ShopClaimAnimation.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
class CoinFrenzyPurchaseFlowController final : public BasePurchaseFlowController {
 public:
  ~CoinFrenzyPurchaseFlowController() override {
    if (auto* frenzy = CoinFrenzyService::Find()) frenzy->EndPurchase();
  }

 private:
  Routine ConfirmPurchase(StepwiseResult<bool> isConfirmed) override {
    isConfirmed.SetResult(CoinFrenzyService::Instance().CanPurchase());
    if (!isConfirmed.Result()) Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("coin_frenzy_finished"));
    co_return;
  }
  // Another device may have bought the offer. Without an answer, what this device knows decides.
  Routine AskServer(StepwiseResult<bool> maySell) override {
    // BeginPurchase keeps the offer from ending when its dialog closes. The dialog opens again after the purchase.
    LogManager::LogInfo(LogTag::Shop, "Starting Coin Frenzy purchase flow.");
    CoinFrenzyService::Instance().BeginPurchase(std::string(EnumName(Request().Trigger)));
    auto& dialogs = DialogService::Instance();
    PurchaseClaimOperationsService::IsHomeOpen() ? dialogs.CloseAllDialogsSilent() : dialogs.CloseCurrentDialog(false);
    const StepwiseResult<bool> answer;
    CoinFrenzyService::Instance().AskForInfo({this, [answer] { answer.SetResult(true); }});
    co_await Answered(answer);
    maySell.SetResult(CoinFrenzyService::Instance().CanPurchase());
    if (!maySell.Result())
      LogManager::LogWarning(
          LogTag::CoinFrenzy,
          "Can't purchase Coin Frenzy, backend returned that the event is not eligible for purchase.");
  }

  // The purchase ends when the player has seen what he has bought.
  Routine ShowResult(BillingResult result, int bonusCoins) override {
    co_await BasePurchaseFlowController::ShowResult(result, bonusCoins);
    CoinFrenzyService::Instance().EndPurchase();
    // If the offer has ended meanwhile, PurchaseRetryClaimFlowTask shows what the player gets instead.
    if (result != BillingResult::Success || !CoinFrenzyService::Instance().IsPurchased()) co_return;
    if (PurchaseClaimOperationsService::IsHomeOpen()) co_await ShowLives(bonusCoins);
    const Ref<CoinFrenzyInfoDialog> dialog = CoinFrenzyInfoDialog::Open(
        {.Place = {Request().ShopType, Request().Trigger, Request().From}, .IsUnlocking = true});
    co_await Until([dialog] { return !dialog; });
  }
  Routine ShowLives(int bonusCoins) {
    const LockHold lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
    MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, true, PageTriggerSourceType::ShopPurchase);
    auto rewards = Package().AllRewards();
    if (bonusCoins > 0) rewards.push_back({InventoryType::Coin, bonusCoins});
    if (!rewards.empty()) co_await ShopClaimAnimation::Play(rewards);
    co_await Seconds(0.5);
  }
  void PlayClaimAnimation(int) override {}
};

bool MarkAsPaid(int64_t offerId) {
  // If the offer is not known any more, the player gets what its price usually brings.
  return offerId < 0 || CoinFrenzyService::Instance().OnPurchaseCompleted(offerId);
}
const Listed<PurchaseKind> Frenzy{
    {ShopPackageType::CoinFrenzy, PurchaseKind::Flow<CoinFrenzyPurchaseFlowController>, MarkAsPaid}};
}  // namespace
}  // namespace game
