#include "shop/webstore/WebStorePurchaseService.h"

#include <algorithm>

#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/UserService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/billing/PurchaseRecords.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/claim/ShopLoadingView.h"
#include "shop/webstore/WebPurchaseCommands.h"
#include "shop/webstore/WebStoreDataService.h"
#include "shop/webstore/XsollaActions.h"
#include "system/FocusService.h"

namespace game {
using Payment = PaymentWindow::Payment;

void WebStorePurchaseService::Initialize() {
  ControllerInjectorBase::Initialize();
  const auto add = [&](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
  const auto prepare = [this] { TryInitializeProvider(); };
  add(ServerNews::Instance().LoggedIn.Subscribe({this, [this](auto&) { OnUserChanged(); }}, LoginOrder::WebStore));
  add(WebStoreDataService::Instance().OnChanged.Subscribe({this, prepare}));
  add(BillingAPIService::Instance().OnProductListReceived.Subscribe({this, prepare}));  // there may be new offers
  // The player gets his things whatever scene is open. Only the caller who waits for them is gone with his scene.
  add(ScopeManager::Instance().OnScopeDestroyed.Subscribe(
      {this, [this](ServiceScopeType scope) { Tell(BillingResult::None, EnumText(scope) + " was destroyed"); }}));
  TryInitializeProvider();
}
void WebStorePurchaseService::OnMainSceneInitialize() {
  TryInitializeProvider();
  GameBackendService::Instance().Send(std::make_shared<GetNonConsumedXsollaProductsCommand>(
      Callback<const std::vector<WebOrder>&>{this, [this](const std::vector<WebOrder>& orders) {
    Routines::Instance().Start(TakePaidOrders(orders), {this, {}});
  }}));
}
void WebStorePurchaseService::OnUserChanged() {
  const int64_t now = UserService::Instance().UserId();
  if (std::exchange(_userId, now) != now) {
    LogManager::LogInfo(LogTag::WebPurchase, "Resetting the web store.");
    _buying.Stop();
    Tell(_session && _session->Order.IsPaid() ? BillingResult::PurchasePending : BillingResult::Canceled,
         "Web store was reset");
    _provider.Reset();
  }
  TryInitializeProvider();
}
void WebStorePurchaseService::TryInitializeProvider() {
  const auto skip = [](std::string_view why) { LogManager::LogInfo(LogTag::WebPurchase, "{}", why); };
  if (!WebStoreDataService::Instance().IsEnabled()) return skip("Web store is not enabled, skipping initialization.");
  if (UserService::Instance().UserId() == 0) return skip("There is no user yet, skipping web store initialization.");
  if (_isInitializing) return skip("Skipping provider init, already in progress");
  _isInitializing = true;
  const auto products = ShopDataService::GetQueryInventoryProductIDs();
  LogManager::LogInfo(LogTag::WebPurchase, "Initializing the web store with {0} products.", products.size());
  _provider.Initialize(products, {this, [this](bool isReady) {
    _isInitializing = false;
    if (isReady) return LogManager::LogInfo(LogTag::WebPurchase, "Web store initialized.");
    LogManager::LogWarning(LogTag::WebPurchase,
                           "Web store initialization failed, it will be retried on the next main scene.");
  }});
}

bool WebStorePurchaseService::IsAvailableForWebStore(const std::string& productId) const {
  return WebStoreDataService::Instance().IsEnabled() && _provider.GetBillingProduct(productId);
}
std::optional<std::string> WebStorePurchaseService::GetPriceText(const std::string& productId) const {
  if (!IsAvailableForWebStore(productId)) return {};
  const BillingProduct& product = *_provider.GetBillingProduct(productId);
  return CreatePriceText(product.Price, product.Currency);
}

void WebStorePurchaseService::StartPurchase(const ShopPackageBase& package, int bonusCoins, const std::string& reason,
                                            const std::string& from, Callback<BillingResult> onCompleted) {
  if (package.ProductId.empty()) {
    LogManager::LogWarning(LogTag::WebPurchase, "Can not purchase null item!");
    return onCompleted(BillingResult::MoneyNotTaken);
  }
  if (_session || _buying.IsRunning()) {
    LogManager::LogWarning(LogTag::WebPurchase, "There is already a web store purchase waiting: {}",
                           _session ? _session->Order.ProductId : "");
    return onCompleted(BillingResult::PurchaseInProgress);
  }
  LogManager::LogInfo(LogTag::WebPurchase, "Starting web store purchase for product {}.", package.ProductId);
  const WebOrder order{.ProductId = package.ProductId,
                       .Goods = PurchaseClaimOperationsService::NoteOf(package),
                       .BonusCoins = bonusCoins};
  _session = {order, reason, from, std::move(onCompleted)};
  _buying = Routines::Instance().Start(Buy(order), {this, {}});
}
void WebStorePurchaseService::GiveUp() {
  _buying.Stop();
  Tell(BillingResult::None);
}
Routine WebStorePurchaseService::Buy(WebOrder order) {
  if (_provider.NeedsTokenRefresh()) {
    LogManager::LogInfo(LogTag::WebPurchase, "Web store access token is stale, refreshing it before the purchase.");
    const StepwiseResult<bool> isOpen;
    _provider.Initialize({order.ProductId}, {this, [isOpen](bool isReady) { isOpen.SetResult(isReady); }});
    co_await Answered(isOpen);
    if (!isOpen.Result()) co_return Tell(BillingResult::TechnicalProblem, "Access token could not be refreshed");
  }
  const StepwiseResult<std::string> transaction;
  const auto onCreated = [transaction](const std::string& id, const std::string& error) {
    id.empty() ? transaction.StepwiseKilled(error) : transaction.SetResult(id);
  };
  GameBackendService::Instance().Send(std::make_shared<CreateXsollaPurchaseOrderCommand>(
      order.ProductId, CreateXsollaPurchaseOrderCommand::End{this, onCreated}));
  co_await Answered(transaction);
  order.TransactionId = transaction.Result();
  if (order.TransactionId.empty()) co_return Tell(BillingResult::TechnicalProblem, transaction.Error());
  if (_session) _session->Order = order;

  // The player must not pay for an order that could not be stored.
  const StepwiseResult<Payment> payment;
  if (!WebOrders::Keep(order))
    payment.SetResult({.Error = "No room on the disk"});
  else
    _provider.Purchase(order, {this, [payment](const Payment& said) {
      if (!payment.IsCompleted()) payment.SetResult(said);
    }});
  co_await WaitForPayment(order.ProductId, payment);
  // A player who has given up may have paid all the same. Then the game server lists the order at the next home screen.
  if (!payment.Error().empty()) co_return Tell(BillingResult::Canceled, payment.Error());
  const Payment& said = payment.Result();
  if (said.Says != PaymentWindow::Outcome::Paid) {
    LogManager::LogInfo(LogTag::WebPurchase, "Pay Station returned an error for {0}. {1}", order.ProductId, said.Error);
    WebOrders::Drop(order.TransactionId);
    GameBackendService::Instance().Send(std::make_shared<ExpireXsollaPurchaseOrderCommand>(order.TransactionId));
    const bool isCancelled = said.Says == PaymentWindow::Outcome::Cancelled;
    co_return Tell(isCancelled ? BillingResult::Canceled : BillingResult::MoneyNotTaken, said.Error);
  }
  order.ProviderOrderId = said.OrderId;
  order.ProviderTransactionId = said.TransactionId;
  LogManager::LogInfo(LogTag::WebPurchase, "Pay Station paid order {0} for {1}. Transaction {2}.",
                      order.ProviderOrderId, order.ProductId, order.TransactionId);
  if (_session) _session->Order = order;
  const StepwiseResult<Ending> ending;
  co_await Validate(order, true, ending);
  Tell(ending.Result().Result, ending.Result().Error);
}

// The payment window may close without a result. The player then gets a way out after a while.
Routine WebStorePurchaseService::WaitForPayment(std::string productId, StepwiseResult<Payment> payment) {
  constexpr float patience = 30;
  ShopLoadingView::HideCloseButton();
  int focus = FocusService::Instance().FocusCounter();
  for (float waited = 0; waited < patience; waited += Clock::Instance().UnscaledFrameTime()) {
    if (payment.IsCompleted()) co_return;
    if (const int now = FocusService::Instance().FocusCounter(); now != focus) {
      focus = now;
      waited = 0;
    }
    co_await NextFrame();
  }
  LogManager::LogWarning(LogTag::WebPurchase,
                         "Xsolla purchase for {0} has no result {1:.0f}s after the payment window closed, "
                         "offering a way out.",
                         productId, patience);
  GameAnalytics::SendXsollaActionEvent("StuckPurchase", productId, "Stalled", "Payment window closed without a result");
  ShopLoadingView::ShowCloseButton([payment, productId] {
    LogManager::LogInfo(LogTag::WebPurchase, "Player cancelled the stuck Xsolla purchase for {}.", productId);
    GameAnalytics::SendXsollaActionEvent("StuckPurchaseDismissed", productId);
    if (!payment.IsCompleted()) payment.StepwiseKilled("User cancelled");
  });
  co_await Until([this, payment] { return payment.IsCompleted() || !_session; });
  ShopLoadingView::HideCloseButton();
  // Another scene has opened meanwhile, and there is no button any more to give up the payment.
  if (!payment.IsCompleted()) payment.StepwiseKilled("Nobody waits for it");
}

static void LogVerdict(const WebOrder& order, WebPurchaseValidationStatus status, bool isAwaited, bool isGranted) {
  const int64_t id = order.ProviderOrderId;
  if (isAwaited)
    LogManager::LogInfo(LogTag::WebPurchase, "Order {0} validated as {1}.", id, EnumText(status));
  else if (isGranted)
    LogManager::LogInfo(LogTag::WebPurchase, "Granting non-consumed order {0} for {1}.", id, order.ProductId);
  else
    LogManager::LogInfo(LogTag::WebPurchase, "Non-consumed order {0} came back as {1}, nothing granted.", id,
                        EnumText(status));
}
static const char* ErrorOf(WebPurchaseValidationStatus status) {
  using enum WebPurchaseValidationStatus;
  if (status == AlreadyConsumed) return "Order was already consumed";
  if (status == Expired) return "Order expired before it was paid";
  if (status == Canceled) return "Order was canceled";
  return status == TokenInvalid ? "Xsolla login token was rejected" : "Order was not found";
}
Routine WebStorePurchaseService::Validate(WebOrder order, bool isPatient, StepwiseResult<Ending> ending) {
  using enum WebPurchaseValidationStatus;
  using Verdict = ValidateXsollaPurchaseCommand::Verdict;
  using Standing = PurchaseClaimOperationsService::Standing;
  // Home may open anew meanwhile, and ask for the same order. Each question would take the other's answer for that of
  // another device.
  while (_validating.IsLocked()) co_await NextFrame();
  const LockHold turn = _validating.Hold();
  // The note is gone if the other question has settled the order: then no answer is missing.
  const auto noted = WebOrders::All();
  const auto note = std::ranges::find(noted, order.TransactionId, &WebOrder::TransactionId);
  order.IsAsked = note != noted.end() && note->IsAsked;

  const auto standing = PurchaseClaimOperationsService::Instance().Receive(order.TransactionId);
  if (standing == Standing::Granted) WebOrders::Drop(order.TransactionId);
  if (standing != Standing::Open) co_return ending.SetResult({BillingResult::TechnicalProblem});

  constexpr double patience = 30, usualWait = 3, oneAnswer = 13;
  const double end = Clock::Instance().RealTime() + patience;
  for (int attempts = 1;; ++attempts) {
    const bool isFirstQuestion = !std::exchange(order.IsAsked, true);
    // The server hands the goods over once. Without the note, a game that was killed, or whose phone has lost its power,
    // would not know that they were for this device.
    if (!WebOrders::Keep(order)) {
      order.IsAsked = !isFirstQuestion;
      WebOrders::Keep(order);
      co_return ending.SetResult({BillingResult::PurchaseInProgress});
    }
    const StepwiseResult<Verdict> answer;
    const std::string token = _provider.LoginToken();
    GameBackendService::Instance().Send(std::make_shared<ValidateXsollaPurchaseCommand>(
        order, token, Callback<const Verdict&>{this, [answer](const Verdict& said) { answer.SetResult(said); }}));
    co_await Answered(answer);
    const Verdict& said = answer.Result();
    // The goods are still there for the first device that asks, and that may be another one.
    if (said.Status == Pending || (said.Status == TokenInvalid && isFirstQuestion)) {
      order.IsAsked = false;
      WebOrders::Keep(order);
    }
    if (said.Status == TokenInvalid) _provider.OnTokenRefused(token);
    // If this device has asked before, AlreadyConsumed means that only the server's answer got lost.
    const bool isGranted = said.Status == Success || (said.Status == AlreadyConsumed && !isFirstQuestion);
    const bool isOpen = said.Status == Pending || said.Status == Error;
    if (isGranted || !isOpen || !isPatient) LogVerdict(order, said.Status, isPatient, isGranted);
    if (isGranted) co_return ending.SetResult({Grant(order, said.Currency, said.Price)});
    if (!isOpen && said.Status != TokenInvalid) {  // a new token comes with the next home screen
      PurchaseClaimOperationsService::Refuse(order.TransactionId);
      PurchaseClaimOperationsService::Forget(order.TransactionId);
      WebOrders::Drop(order.TransactionId);
    }
    if (!isOpen) {
      const bool isGone = said.Status == Expired || said.Status == Canceled;
      const BillingResult failure = isGone ? BillingResult::Canceled : BillingResult::TechnicalProblem;
      if (!IsAwaited(order)) ReportFailure(order, {.Result = failure, .IsRetry = true});
      co_return ending.SetResult({failure, ErrorOf(said.Status)});
    }
    const double wait = said.RetryAfterMillis > 0 ? double(said.RetryAfterMillis) / 1000 : usualWait;
    if (!isPatient || Clock::Instance().RealTime() + wait + oneAnswer > end) {
      if (isPatient)
        LogManager::LogWarning(LogTag::WebPurchase, "Order {0} was not validated after {1:.0f}s and {2} attempts.",
                               order.ProviderOrderId, patience + Clock::Instance().RealTime() - end, attempts);
      co_return ending.SetResult({BillingResult::PurchaseInProgress, "Order is progress by backend."});
    }
    co_await RealSeconds(wait);
  }
}

BillingResult WebStorePurchaseService::Grant(const WebOrder& order, const std::string& currency,
                                             const std::string& price) {
  const bool isAwaited = IsAwaited(order);
  BillingProduct product{currency, order.ProductId, price};
  // The server tells the price only with the goods, and that answer may have got lost.
  if (const auto* sold = _provider.GetBillingProduct(order.ProductId); sold && currency.empty()) product = *sold;
  const auto isStored = PurchaseClaimOperationsService::Instance().Approve(
      {.Result = BillingResult::Success,
       .Product = product,
       .TransactionId = order.TransactionId,
       .OrderId = order.ProviderTransactionId,
       .Reason = isAwaited ? _session->Reason : "",
       .From = isAwaited ? _session->From : "",
       .IsRetry = !isAwaited,
       .Web = WebPurchaseData{order.BonusCoins, !InventoryUserTypeHelper::Instance().UserWebPurchased(),
                              std::to_string(order.ProviderOrderId), order.Goods}});
  if (!isStored) return BillingResult::TechnicalProblem;
  LogManager::LogInfo(LogTag::WebPurchase, "{0} for {1}.",
                      isAwaited ? "Web store purchase applied" : "Web store non-consumed purchase applied",
                      order.ProductId);
  if (*isStored) {
    WebOrders::Drop(order.TransactionId);
    PurchaseClaimOperationsService::Forget(order.TransactionId);
  }
  return BillingResult::Success;
}

// Takes the orders that the server lists, and those that this device has asked for without hearing an answer.
Routine WebStorePurchaseService::TakePaidOrders(std::vector<WebOrder> listed) {
  if (!listed.empty()) LogManager::LogInfo(LogTag::WebPurchase, "{0} non-consumed web purchases.", listed.size());
  const auto noted = WebOrders::All();
  for (WebOrder& order : listed)
    if (const auto note = std::ranges::find(noted, order.TransactionId, &WebOrder::TransactionId);
        note != noted.end()) {
      order.Goods = note->Goods;
      order.BonusCoins = note->BonusCoins;
      order.IsAsked = note->IsAsked;
    } else if (const ShopPackage package = ShopDataService::GetPackageToClaim(order.ProductId)) {
      order.BonusCoins = WebStoreDataService::Instance().GetBonusCoins(
          *package, !InventoryUserTypeHelper::Instance().UserWebPurchased());
    }
  for (const WebOrder& order : noted)
    if (order.IsPaid() && !std::ranges::count(listed, order.TransactionId, &WebOrder::TransactionId))
      listed.push_back(order);
  for (const WebOrder& order : listed)
    if (!IsAwaited(order)) co_await Validate(order, false, {});
}

void WebStorePurchaseService::Tell(BillingResult result, const std::string& error) {
  if (!_session) return;
  const Session session = *std::exchange(_session, {});
  if (result != BillingResult::Success)
    LogManager::LogInfo(LogTag::WebPurchase, "Web store purchase for {0} ended with {1}: {2}", session.Order.ProductId,
                        NameOf(result), error);
  if (result != BillingResult::Success && result != BillingResult::None)
    ReportFailure(session.Order,
                  {.Result = result, .Reason = session.Reason, .From = session.From, .ErrorCode = error});
  session.OnCompleted(result);
}
void WebStorePurchaseService::ReportFailure(const WebOrder& order, PurchaseReport report) const {
  const BillingProduct* product = _provider.GetBillingProduct(order.ProductId);
  if (!product)
    return LogManager::LogWarning(LogTag::WebPurchase, "No web store price for order {}, purchase events skipped.",
                                  order.TransactionId);
  report.Product = *product;
  report.TransactionId = order.TransactionId;
  report.OrderId = order.ProviderTransactionId;
  report.Web = WebPurchaseData{.ProviderOrderId = std::to_string(order.ProviderOrderId)};
  Guarded("the statistics of a purchase", [&] { StoreAnalytics::Send(report); });
}
}  // namespace game
