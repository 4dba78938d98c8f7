/*
 * Leads a purchase from the player's order to its closing in the store, driven by the events of
 * the proxy that the constructor subscribes to. Initialization leads to a price query, whose
 * answer makes the service ready. An order waits in _started under its product until Tell removes
 * it and hands out the result. A delivered purchase passes through Receive, a verdict, Approve and
 * Consume, while _judged keeps one transaction from being checked twice at the same time.
 * Deliveries that nobody waits for take the same way, so an entry in _started must not be taken
 * for granted.
 */
#include "shop/billing/BillingAPIService.h"

#include <algorithm>

#include "analytics/AnalyticsCommonDataService.h"
#include "backend/BackendService.h"
#include "backend/GameBackendService.h"
#include "engine/core/Clock.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "shop/billing/PurchaseRecords.h"
#include "shop/billing/ValidatePaymentCommand.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/PurchaseClaimOperationsService.h"

namespace game {
struct BillingSettings : Record {
  std::string Key;
  FIELDS(Record, Key)
};

BillingAPIService::BillingAPIService() : _key(Settings::Section<BillingSettings>("Billing").Key) {
  // An empty key is only logged; initialization is still tried with it.
  if (HasServer() && _key.empty())
    LogManager::LogError(LogTag::Purchase, "Settings/Billing.json lacks the key of the store");
  const auto add = [&](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
  add(_proxy.OnInitializeResult.Subscribe({this, [this](bool isDone, const std::string& reason) {
    // Remembered so that a later Initialize goes straight to the price query.
    _isInitialized = isDone;
    if (isDone) {
      LogManager::LogInfo(LogTag::Purchase, "Initialization completed and continue with query inventory.");
      // _isInitializing stays true here, because the service is usable only after the inventory
      // has been answered. Whoever waits in WaitUntilReady goes on then.
      return QueryInventory();
    }
    // Lets a later Initialize try again, and ends the waiting of those who would otherwise use up
    // their patience.
    _isInitializing = false;
    LogManager::LogWarning(LogTag::Purchase, "Payment initialization failed:{}", reason);
  }}));
  add(_proxy.OnQueryInventoryResult.Subscribe({this, [this](bool isDone, const std::vector<BillingProduct>& products) {
    _isInitializing = false;
    --_queries;
    LogManager::LogInfo(LogTag::Purchase, "Payment inventory result: {0}, {1} products", isDone, products.size());
    // A failed query leaves the earlier products and _isReady as they were.
    if (!isDone) return;
    // The answer replaces the whole list, so a product that it lacks is no longer known.
    _products.clear();
    for (const auto& product : products) _products[product.Identifier] = product;
    // A successful but empty answer makes the service unready, even if it was ready before.
    _isReady = !products.empty();
    if (!_isReady) return LogManager::LogWarning(LogTag::Purchase, "No products received!");
    OnProductListReceived();
  }}));
  add(_proxy.OnPurchaseFail.Subscribe({this, [this](const BillingProxy::Failure& failure) {
    using enum BillingProxy::ErrorCode;
    // Whatever is neither pending nor cancelled counts as money not taken, unknown errors
    // included.
    const BillingResult result = failure.Code == PurchasePending ? BillingResult::PurchasePending
                                 : failure.Code == UserCancelled ? BillingResult::Canceled
                                                                 : BillingResult::MoneyNotTaken;
    Routines::Instance().Start(ReportFailure(failure, result), {this, {}});
  }}));
  add(_proxy.OnPurchaseSuccess.Subscribe({this, [this](const std::vector<BillingPurchase>& purchases, bool isRetry) {
    for (const auto& purchase : purchases) {
      LogManager::LogInfo(LogTag::Purchase,
                          "Purchase accepted from mobile. Will validate receipt. productId: {0}, transactionId: {1}, "
                          "isRetry: {2}",
                          purchase.ProductId, purchase.TransactionId, isRetry);
      // isRetry is only logged. Whether somebody waits for the purchase is decided later by
      // looking into _started.
      Receive(purchase);
    }
  }}));
  // If a scene or the player changes while the store is still busy, nobody waits for the purchase any longer.
  add(ScopeManager::Instance().OnScopeDestroyed.Subscribe({this, [this](ServiceScopeType scope) {
    // Answers that the game server still owes are lost in a restart.
    if (scope == ServiceScopeType::ApplicationScope) _judged.clear();
    while (!_started.empty()) GiveUp(std::string(_started.begin()->first));
  }}));
}

bool BillingAPIService::HasServer() {
  return !BackendService::BaseUri().empty();
}

void BillingAPIService::Initialize() {
  // _isInitializing covers both steps, so a call during initialization or the first query joins
  // the running attempt instead of starting another.
  if (_isInitializing) return;
  _isInitializing = true;
  LogManager::LogInfo(
      LogTag::Purchase, "{}",
      _isInitialized ? "Already initialized, continue with query inventory." : "Initialization requested.");
  _isInitialized ? QueryInventory() : _proxy.InitializeBilling(_key);
}
void BillingAPIService::QueryInventory() {
  // Counted before the call, so that an answer given within it already finds its query counted.
  ++_queries;
  _proxy.QueryInventory(ShopDataService::GetQueryInventoryProductIDs());
}
// The wait is limited: a phone without a working store may never answer, and the player can touch nothing meanwhile.
Routine BillingAPIService::WaitUntilReady() {
  // Coming back does not mean that billing is ready: initialization may have failed, or the time
  // may have run out. Callers have to look at _isReady afterwards.
  if (_isReady) co_return;
  LogManager::LogInfo(LogTag::Purchase, "Billing is not ready; execute after initialization.");
  Initialize();
  constexpr double patience = 30;
  const double end = Clock::Instance().RealTime() + patience;
  // If another caller has already started the initialization, this waits for that same attempt,
  // but with its own 30 seconds.
  co_await Until([this, end] { return !_isInitializing || Clock::Instance().RealTime() >= end; });
}
void BillingAPIService::PerformQueryInventoryForOnDemandProductIds(Callback<> onAsked) {
  Routines::Instance().Start(QueryAgain(std::move(onAsked)), {this, {}});
}
Routine BillingAPIService::QueryAgain(Callback<> onAsked) {
  co_await WaitUntilReady();
  // The product ids are read when a query is sent, so a query that is still running may lack the
  // new products. This one is sent after it and includes them.
  co_await Until([this] { return _queries == 0; });
  if (_isReady)
    QueryInventory();
  else
    LogManager::LogWarning(LogTag::Purchase, "Billing is not ready for query inventory.");
  onAsked();
}

// The pointer leads into _products and is valid only until the next successful inventory answer,
// which clears the map. Copy what must last longer.
const BillingProduct* BillingAPIService::GetBillingProduct(const std::string& productId) const {
  const auto found = _products.find(productId);
  return found == _products.end() ? nullptr : &found->second;
}
std::optional<std::string> BillingAPIService::GetPriceText(const std::string& productId) const {
  const BillingProduct* product = GetBillingProduct(productId);
  if (!product) return {};
  return CreatePriceText(product->Price, product->Currency);
}
// For the server and the statistics, with the default price if the store has not told its own.
BillingProduct BillingAPIService::ProductOf(const std::string& productId) const {
  if (const BillingProduct* product = GetBillingProduct(productId)) return *product;
  LogManager::LogWarning(LogTag::Purchase, "Can't find billing product for {}", productId);
  // The default price is given out as US dollars, whatever currency the store would have used.
  return {"USD", productId, ShopDataService::GetDefaultPrice(productId)};
}

void BillingAPIService::StartPurchase(const std::string& productId, const std::string& reason, const std::string& from,
                                      Callback<BillingResult> onCompleted) {
  if (productId.empty()) {
    LogManager::LogWarning(LogTag::Purchase, "Can not purchase null item!");
    // Here and for a duplicate order, onCompleted runs before StartPurchase returns, so a caller
    // must be prepared for the result within its own call.
    return onCompleted(BillingResult::MoneyNotTaken);
  }
  LogManager::LogInfo(LogTag::Purchase, "Starting purchase for product {}.", productId);
  // At most one order for each product can wait. try_emplace leaves an existing entry untouched,
  // so the first caller still gets his result and the second hears PurchaseInProgress.
  if (!_started.try_emplace(productId, Started{reason, from, onCompleted}).second) {
    LogManager::LogWarning(LogTag::Purchase, "There is already an operation for this product waiting: {}", productId);
    return onCompleted(BillingResult::PurchaseInProgress);
  }
  Routines::Instance().Start(AskStore(productId), {this, {}});
}
// The id is taken by value because the routine goes on after StartPurchase has returned.
Routine BillingAPIService::AskStore(std::string productId) {
  co_await WaitUntilReady();
  // He may have given up meanwhile, and ordered it once more.
  const auto started = _started.find(productId);
  // If the player orders, gives up and orders again during the wait, two routines arrive here. The
  // first one asks the store and sets IsAsked, the second finds it set and ends, so the store is
  // asked once.
  if (started == _started.end() || started->second.IsAsked) co_return;
  if (!_isReady) {
    LogManager::LogWarning(LogTag::Purchase, "Purchase failed: {}", productId);
    co_return Tell(productId, BillingResult::MoneyNotTaken);
  }
  // Set before the store is called, since Tell relies on it and an answer may erase this entry.
  started->second.IsAsked = true;
  LogManager::LogInfo(LogTag::Purchase, "Purchase {} will be requested from facade", productId);
  _proxy.StartPurchase(productId, "morvik_" + AnalyticsCommonDataService::Instance().DeviceId().value_or(""));
}
void BillingAPIService::Tell(const std::string& productId, BillingResult result) {
  const auto found = _started.find(productId);
  const bool isRefused = result == BillingResult::MoneyNotTaken;
  // The store sells nothing that it was never asked for.
  const bool isUnasked = found != _started.end() && !found->second.IsAsked;
  // Canceled ends the order as cancelled, and so do MoneyNotTaken and None as long as the store
  // was not asked. Once it was asked, MoneyNotTaken ends the order as refused, while None leaves
  // it open, because the store may still deliver.
  const bool isCancelled =
      result == BillingResult::Canceled || (isUnasked && (isRefused || result == BillingResult::None));
  // Also if nobody waits any more.
  if ((isCancelled || isRefused) && ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope))
    PurchaseClaimOperationsService::EndOrder(productId, isCancelled);
  if (found == _started.end()) {
    // None comes from giving up, which is allowed even if nobody waits, so it is not worth a
    // warning.
    if (result != BillingResult::None)
      LogManager::LogWarning(LogTag::Purchase, "There is no action for productId: {}", productId);
    return;
  }
  // The callback is copied and the entry erased before the call, because the callback may order
  // the same product again. With the entry still there, it would hear PurchaseInProgress.
  const auto onCompleted = found->second.OnCompleted;
  _started.erase(found);
  onCompleted(result);
}

// Reason and From are known only while the order is in _started, so this has to run before Tell,
// which erases it. For a purchase that nobody waits for, both stay as they came.
PurchaseReport BillingAPIService::Describe(const std::string& productId, PurchaseReport report) const {
  report.Product = ProductOf(productId);
  if (const auto found = _started.find(productId); found != _started.end()) {
    report.Reason = found->second.Reason;
    report.From = found->second.From;
  }
  return report;
}
void BillingAPIService::Report(const std::string& productId, const PurchaseReport& report) const {
  Guarded("the statistics of a purchase", [&] { StoreAnalytics::Send(Describe(productId, report)); });
}

// Stores describe their errors at length: "Error Domain=... Code=2 "..." UserInfo={...}".
static std::string ErrorCodeIn(const std::string& message) {
  // Cuts from the first "Code" to the end of the last "UserInfo": 'Error Domain=X Code=2 "No"
  // UserInfo={a}' becomes 'Code=2 "No" UserInfo'. If either word is missing or they stand the
  // other way round, the result is empty.
  const size_t from = message.find("Code");
  constexpr std::string_view last = "UserInfo";
  const size_t to = message.rfind(last);
  return from == message.npos || to == message.npos || to < from ? "" : message.substr(from, to + last.size() - from);
}
// Some stores report a failure and deliver the product all the same, so this waits a moment for a delivery.
Routine BillingAPIService::ReportFailure(BillingProxy::Failure failure, BillingResult result) {
  // Forgets earlier deliveries, so that only one within the next second can overrule this failure.
  _delivered.erase(failure.ProductId);
  co_await Seconds(1);
  LogManager::LogWarning(LogTag::Purchase, "Fail on productId: {0}, due to: {1}, is retry: {2}", failure.ProductId,
                         failure.Message, failure.IsRetry);
  if (_delivered.contains(failure.ProductId)) {
    LogManager::LogInfo(LogTag::Purchase, "Received Purchase Success while waiting for PerformOnPurchaseFail.");
    // Nobody is told here, since Receive has taken over the delivered purchase and its result.
    co_return;
  }
  Report(failure.ProductId, {.Result = result, .IsRetry = failure.IsRetry, .ErrorCode = ErrorCodeIn(failure.Message)});
  // A failed retry does not belong to the order that may be waiting for the same product, so that
  // order goes on waiting.
  if (!failure.IsRetry) Tell(failure.ProductId, result);
}

void BillingAPIService::RetryPurchases() {
  Routines::Instance().Start(AskForDeliveries(), {this, {}});
}
Routine BillingAPIService::AskForDeliveries() {
  LogManager::LogInfo(LogTag::Purchase, "Retry requested!");
  co_await WaitUntilReady();
  // The request is dropped if the wait was in vain; a later call has to ask again.
  if (!_isReady) co_return;
  _proxy.RetryPurchases();
  LogManager::LogInfo(LogTag::Purchase, "Performing retry.");
}

// Names the first missing part, or gives nullptr if all three are there. The transaction id
// matters beyond validation, as it is the key in _judged and for the claims.
static const char* MissingIn(const BillingPurchase& purchase) {
  if (purchase.Signature.empty()) return "signature";
  if (purchase.TransactionInfo.empty()) return "transaction info";
  return purchase.TransactionId.empty() ? "transaction id" : nullptr;
}
void BillingAPIService::Receive(const BillingPurchase& purchase) {
  const std::string &id = purchase.TransactionId, &product = purchase.ProductId;
  // Noted before any check, so that even an incomplete delivery keeps ReportFailure from reporting
  // a failure as well.
  _delivered.insert(product);
  if (const char* missing = MissingIn(purchase)) {
    LogManager::LogWarning(LogTag::Purchase, "Couldn't sent to verification because of missing parameter {}", missing);
    // The purchase is not consumed here, so it stays open in the store.
    return Tell(product, BillingResult::TechnicalProblem);
  }
  // While no player's data is open, nobody can be given anything. The next home screen asks the store again.
  if (!ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope) || _judged.contains(id)) return;
  using enum PurchaseClaimOperationsService::Standing;
  const auto standing = PurchaseClaimOperationsService::Instance().Receive(id, product, _started.contains(product));
  // What the player already has is only closed in the store and not given again. Only an Open
  // purchase goes on to validation below.
  if (standing == Granted) Consume(purchase);
  // A player who buys the product again may get an earlier purchase delivered. He must not wait for a second delivery.
  if (standing != Open) return Tell(product, BillingResult::TechnicalProblem);
  // The server validates nothing for a player whom it does not know yet, so the store keeps the purchase for now.
  if (HasServer() && UserService::Instance().UserId() == 0) {
    LogManager::LogWarning(LogTag::Purchase, "Purchase {} waits until the server knows the player", id);
    return Tell(product, BillingResult::TechnicalProblem);
  }

  // Until the verdict, the same transaction delivered again ends silently above. Each way out of
  // the check therefore has to erase the id, or the purchase would be ignored until the
  // application scope is destroyed.
  _judged.insert(id);
  using Verdict = ValidatePaymentCommand::Verdict;
  // With no server to ask, Believe takes the place of the verdict.
  if (!HasServer()) {
    Routines::Instance().Start(Believe(purchase), {this, {}});
    return;
  }
  // The purchase is captured as a copy, because the verdict arrives after the reference given to
  // Receive may have ended.
  const auto judge = [this, purchase](Verdict verdict) {
    // Erased for each verdict, also an unknown one, so that a later delivery can be validated
    // again.
    _judged.erase(purchase.TransactionId);
    const bool isPaid = verdict == Verdict::Paid;
    LogManager::Log(
        isPaid ? LogLevel::Info : LogLevel::Warning, LogTag::Purchase,
        fmt::format("Verification ended for {0}. Result:{1} RequestArrived:{2} Advice:{3}", purchase.TransactionId,
                    isPaid, verdict != Verdict::Unknown, isPaid || verdict == Verdict::RefusedForGood));
    if (isPaid) return Approve(purchase);
    // Only a final refusal is closed in the store, which would otherwise deliver it again and
    // again. After any other verdict but Paid the purchase stays open and can be checked at its
    // next delivery.
    if (verdict == Verdict::RefusedForGood) {
      Report(purchase.ProductId, {.Result = BillingResult::TechnicalProblem,
                                  .TransactionId = purchase.TransactionId,
                                  .OrderId = purchase.OrderId(),
                                  .ErrorCode = "Code=-1 Backend validation failed and consume advised. UserInfo"});
      PurchaseClaimOperationsService::Refuse(purchase.TransactionId);
      Consume(purchase);
    }
    Tell(purchase.ProductId, BillingResult::TechnicalProblem);
  };
  LogManager::LogInfo(LogTag::Purchase, "Verification sent for {}", id);
  GameBackendService::Instance().Send(
      std::make_shared<ValidatePaymentCommand>(purchase, ProductOf(product), Callback<Verdict>{this, judge}));
}
Routine BillingAPIService::Believe(BillingPurchase purchase) {
  co_await Seconds(0.5);
  // Erased before the checks below, so that a purchase that stops there can be received again
  // later.
  _judged.erase(purchase.TransactionId);
  // Another player may have signed in meanwhile, and the purchase is not his.
  using enum PurchaseClaimOperationsService::Standing;
  if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope) &&
      PurchaseClaimOperationsService::Instance().Receive(purchase.TransactionId) == Open)
    Approve(purchase);
}

void BillingAPIService::Approve(const BillingPurchase& purchase) {
  const std::string& product = purchase.ProductId;
  // Read before Tell, which removes the entry and would make each purchase look like a retry.
  const bool isRetry = !_started.contains(product);
  LogManager::LogInfo(LogTag::Purchase, "Applying purchase for {}", product);
  const auto isStored =
      PurchaseClaimOperationsService::Instance().Approve(Describe(product, {.Result = BillingResult::Success,
                                                                            .TransactionId = purchase.TransactionId,
                                                                            .OrderId = purchase.OrderId(),
                                                                            .IsRetry = isRetry}));
  if (isStored)
    LogManager::LogInfo(LogTag::Purchase, "{}",
                        isRetry ? fmt::format("Retry arrived for productId: {}, with no action to take.", product)
                                : fmt::format("Purchase arrived for productId:{}", product));
  // Three cases: true closes the purchase and tells Success, false tells Success but leaves it
  // open in the store, and no value tells TechnicalProblem and closes nothing. Consuming comes
  // before Tell because the callback may order the same product at once.
  if (isStored.value_or(false)) Consume(purchase);
  Tell(product, isStored ? BillingResult::Success : BillingResult::TechnicalProblem);
}

// Call it only when the purchase is granted or refused for good, as the store does not deliver a
// closed purchase again. The proxy secures the user database before it asks the store, so Forget
// comes afterwards.
void BillingAPIService::Consume(const BillingPurchase& purchase) {
  _proxy.ConsumePurchase(purchase.TransactionId);
  PurchaseClaimOperationsService::Forget(purchase.TransactionId);
}
}  // namespace game
