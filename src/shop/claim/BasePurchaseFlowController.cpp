/*
 * Runs one purchase as a chain of awaited steps: confirmation, choice of store, check of the
 * connection, question to the game server, payment, result dialog, callback, animation. Start()
 * picks the controller for the package's type and puts it into a task of application scope, where
 * Purchase() calls the virtual steps in that order. Callbacks from dialogs and stores fill
 * StepwiseResult objects, and the routine waits for these. `_request` must be set before the task
 * starts, since the steps read the package from it.
 */
#include "shop/claim/BasePurchaseFlowController.h"

#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "mainscene/rewards/ShopClaimAnimation.h"
#include "player/DelayedRewardService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/claim/PurchaseStoreSelector.h"
#include "shop/claim/ShopLoadingView.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/NoInternetConnectionDialog.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
// The one purchase that runs. It goes on when the scene changes, and ends when the game restarts.
class RunningPurchase final : public Service<RunningPurchase, ServiceScopeType::ApplicationScope> {
 public:
  Task Flow;
};
bool BasePurchaseFlowController::IsRunning() {
  const auto* running = RunningPurchase::Find();
  return running && running->Flow.IsRunning();
}

void BasePurchaseFlowController::Start(PurchaseRequest request, PurchaseCallback onCompleted) {
  if (IsRunning())
    return LogManager::LogWarning(LogTag::Purchase,
                                  "Cannot start purchase flow for {}, purchase task is already running.",
                                  request.Package->ProductId);
  // Indexed by the number of ShopType, so the order must follow that enum, and a new type needs
  // its entry here.
  constexpr const char* places[] = {"ShopPage",         "ShopDialog",  "ShopDialog", "EgoBanner",
                                    "OutOfLivesBanner", "InboxDialog", "OfferDialog"};
  if (request.From.empty()) request.From = places[size_t(request.ShopType)];
  if (request.Reason.empty()) request.Reason = EnumName(request.Trigger);
  const auto& kinds = Listed<PurchaseKind>::All();
  const auto kind = std::ranges::find(kinds, request.Package->Type, &PurchaseKind::At);
  // A type that no PurchaseKind lists is sold by this class itself, with the default steps.
  const auto flow = kind == kinds.end() ? std::make_shared<BasePurchaseFlowController>() : kind->CreateFlow();
  // The request is moved away here, so whatever reads it, like the search for the kind, has to
  // come before.
  flow->_request = std::move(request);
  RunningPurchase::Instance().Flow =
      ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Run(flow, std::move(onCompleted)));
}
// Purchase() is a member routine and holds only a plain `this`. The `flow` parameter lives in this
// routine's frame and keeps the controller alive until the purchase has ended.
Routine BasePurchaseFlowController::Run(std::shared_ptr<BasePurchaseFlowController> flow,
                                        PurchaseCallback onCompleted) {
  co_await flow->Purchase(onCompleted);
}

// Relies on the banner types standing together in ShopType. ShopPlace::IsBannerRow tests the same
// range, so both must change together.
bool BasePurchaseFlowController::IsFromBanner() const {
  return _request.ShopType >= ShopType::ShopEgoBanner && _request.ShopType <= ShopType::ShopInboxBanner;
}
// An override has to set the result on every path before it returns, because Purchase() reads it
// right after the wait.
Routine BasePurchaseFlowController::ConfirmPurchase(StepwiseResult<bool> isConfirmed) {
  isConfirmed.SetResult(true);
  co_return;
}
Routine BasePurchaseFlowController::AskServer(StepwiseResult<bool> maySell) {
  maySell.SetResult(true);
  co_return;
}

Routine BasePurchaseFlowController::Purchase(PurchaseCallback onCompleted) {
  const ShopPackageType type = Package().Type;
  // Matters only without a connection: these types then report None, the others Canceled.
  const bool isAlwaysSold =
      type == ShopPackageType::Coin || type == ShopPackageType::Bundle || type == ShopPackageType::FlashOffer;
  const StepwiseResult<bool> isConfirmed, maySell;
  co_await ConfirmPurchase(isConfirmed);
  if (!isConfirmed.Result()) co_return;
  const StepwiseResult<PurchaseStoreSelector::Choice> chosen;
  PurchaseStoreSelector::Select(
      Package(), GetStoreSelectionTitle(),
      {this, [chosen](const PurchaseStoreSelector::Choice& choice) { chosen.SetResult(choice); }});
  co_await Answered(chosen);
  const auto [store, bonusCoins] = chosen.Result();
  // Unlike a purchase that was not confirmed, a closed choice of stores is reported to the caller,
  // with a default result.
  if (store == StoreType::None) co_return onCompleted({});
  if (!NetworkUtils::IsThereConnection()) {
    if (IsFromBanner())
      Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
    else
      DialogService::Instance().OpenDialog<NoInternetConnectionDialog>("Dialogs/NoConnectionDialog", Callback<>());
    co_return onCompleted({isAlwaysSold ? BillingResult::None : BillingResult::Canceled});
  }
  // A popup that waits already would open between the dialog that tells of the result and what was bought.
  const LockHold popups = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  ShopLoadingView::Show();
  const StepwiseResult<BillingResult> result;
  OfferWayOut(result);
  // The question runs beside this routine instead of being awaited, so that the close button can
  // end the wait while the server is silent.
  const RoutineHandle question = Routines::Instance().Start(AskServer(maySell), {this, {}});
  while (question.IsRunning() && !result.IsCompleted()) co_await NextFrame();
  // This has to be tested first: if the player gave up, the server may not have answered, and
  // `maySell` may hold no result. The next condition also depends on its order: the start is
  // recorded only after the server has agreed, and a store is asked only after the record was
  // made.
  if (result.IsCompleted()) {
    LogManager::LogInfo(LogTag::Purchase, "The player has not waited for the game server");
  } else if (!maySell.Result() || !PurchaseClaimOperationsService::RecordStart(_request, store)) {
    result.SetResult(BillingResult::Canceled);
  } else {
    // Captures a copy of `result`, which shares its state with the one awaited below. The close
    // button completes that same state, so either of them ends the wait.
    const Callback<BillingResult> onEnd{this, [result](BillingResult said) { result.SetResult(said); }};
    if (store == StoreType::Web)
      WebStorePurchaseService::Instance().StartPurchase(Package(), bonusCoins, _request.Reason, _request.From, onEnd);
    else
      BillingAPIService::Instance().StartPurchase(Package().ProductId, _request.Reason, _request.From, onEnd);
    co_await Answered(result);
  }
  LogManager::LogInfo(LogTag::Purchase, "Result: {0} - Product ID: {1}", NameOf(result.Result()), Package().ProductId);
  ShopLoadingView::Hide();
  // Bonus coins count only after a success. With 50 promised and a canceled payment, the dialog
  // gets 0.
  const int present = result.Result() == BillingResult::Success ? bonusCoins : 0;
  // None, as after the close button, ends without a dialog, but the caller is still told.
  if (result.Result() != BillingResult::None) co_await ShowResult(result.Result(), present);
  // IncludesEgo() describes the package and not the outcome, so it can be true after a failure
  // too. The caller has to look at the result as well.
  onCompleted({result.Result(), IncludesEgo()});
  if (result.Result() == BillingResult::Success) PlayClaimAnimation(present);
}

// The game server and the stores may never answer, and nothing can be touched or bought meanwhile. So the player gets a
// way out, but the wait does not end by itself: he may need what he buys to go on with a lost level.
void BasePurchaseFlowController::OfferWayOut(const StepwiseResult<BillingResult>& result) const {
  constexpr float patience = 45;
  // Captures copies and not `this`, so the button does not depend on the controller. Both stores
  // are told, because it does not know which one was chosen, or whether payment has begun at all.
  const auto giveUp = [result, product = Package().ProductId] {
    result.SetResult(BillingResult::None);
    BillingAPIService::Instance().GiveUp(product);
    WebStorePurchaseService::Instance().GiveUp();
  };
  ShopLoadingView::ShowCloseButton(giveUp, patience);
}

Routine BasePurchaseFlowController::ShowResult(BillingResult result, int bonusCoins) {
  const StepwiseResult<bool> isClosed;
  // A package of coins alone is shown as coins whatever its type: a special offer of 500 coins
  // opens as Coin, but with one booster added it keeps its own type.
  const bool areCoins = Package().Items.empty() && Package().Coins > 0;
  PurchaseResultDialog::Open(PurchaseResultDialog::StateOf(result), areCoins ? ShopPackageType::Coin : Package().Type,
                             bonusCoins, {this, [isClosed] { isClosed.SetResult(true); }});
  co_await Answered(isClosed);
}

void BasePurchaseFlowController::PlayClaimAnimation(int bonusCoins) {
  // Inside a level there is no flight to the counters; the booster counts are just refreshed.
  if (auto* level = GameplayUIService::Find()) return level->BottomPanel().UpdateBoosterCounts();
  if (!PurchaseClaimOperationsService::IsHomeOpen()) return;
  auto rewards = Package().AllRewards();
  if (bonusCoins > 0) rewards.push_back({InventoryType::Coin, bonusCoins});
  // After a purchase in the shop, the player goes home and sees his things arrive. The same holds for offers, which
  // bring more than he needed, unless he was in the middle of something. Otherwise he goes on with what he needed them
  // for, and the counters show them at once.
  using enum ShopTrigger;
  const ShopTrigger trigger = _request.Trigger;
  // Everything but coins and bundles counts as an offer here. From the life panel, outside a
  // banner, a coin package leaves the dialogs open and goes on to the loop at the end, while a
  // special offer closes them and plays the animation at home.
  const bool isOffer = Package().Type != ShopPackageType::Coin && Package().Type != ShopPackageType::Bundle;
  const bool isForLives = trigger == RefillPrelevel || trigger == RefillLifePanel || trigger == ShopTrigger::Inbox;
  const bool isFromDialog = IsFromBanner() || (isOffer && isForLives);
  if ((trigger == Shop || trigger == OfferDisplay || trigger == OfferAutoShow || isFromDialog) && !rewards.empty()) {
    if (isFromDialog) DialogService::Instance().CloseAllDialogsSilent(true);  // so that he sees them arrive
    return ShopClaimAnimation::ChangeToHomePageAndPlayClaimAnimation(std::move(rewards));
  }
  // Reached when the player stays where he is, or when there are no rewards, and then the loop
  // does nothing.
  for (const RewardData& reward : rewards) DelayedRewardService::Instance().ClearDelayedReward(reward.RewardType);
}
}  // namespace game
