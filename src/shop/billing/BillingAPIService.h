#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "shop/billing/BillingProxy.h"
#include "ui/ShopService.h"

namespace game {
struct PurchaseReport;

// The phone's store, for the whole game: what things cost, and how they are paid. What the store delivers is asked of the
// game server, given to the player, and only then closed in the store. Whatever was paid and not closed comes again at
// the next home screen.
class BillingAPIService final : public Service<BillingAPIService, ServiceScopeType::GeneralApplicationScope> {
 public:
  BillingAPIService();

  // Fetches the prices. Before any database is open.
  void Initialize();

  // `reason` and `from` are for statistics. `onCompleted` is told once how it has ended, also where the store says
  // nothing before a scene or player changes.
  void StartPurchase(const std::string& productId, const std::string& reason, const std::string& from,
                     Callback<BillingResult> onCompleted);
  // Ends the wait for a store that says nothing. What it sells after all is delivered as if it had been paid earlier.
  void GiveUp(const std::string& productId) { Tell(productId, BillingResult::None); }
  // At each home screen: the store delivers again what is paid and was not closed.
  void RetryPurchases();

  // "4.99 €"; nothing where the store does not know the product, or could not be asked yet.
  std::optional<std::string> GetPriceText(const std::string& productId) const;
  const BillingProduct* GetBillingProduct(const std::string& productId) const;
  // Asks for the prices of products that were heard of just now. `onDone` follows in any case.
  void PerformQueryInventoryForOnDemandProductIds(Callback<> onDone = {});
  // Otherwise a desk plays alone: the store sells by itself, and there is nobody to ask.
  bool HasServer() const { return !_key.empty(); }
  // New prices are there.
  Event<> OnProductListReceived;

 private:
  void QueryInventory();
  Routine WaitUntilReady();
  Routine QueryAgain(Callback<> onDone);
  BillingProduct ProductOf(const std::string& productId) const;

  Routine AskStore(std::string productId);
  Routine AskForDeliveries();
  Routine ReportFailure(BillingProxy::Failure failure, BillingResult result);
  // The road of what is paid: the game server judges it, the player gets it, the store closes it.
  void Receive(const BillingPurchase& purchase);
  Routine Believe(BillingPurchase purchase);
  void Approve(const BillingPurchase& purchase);
  void Consume(const BillingPurchase& purchase);
  // Whoever waits for that product hears how it has ended.
  void Tell(const std::string& productId, BillingResult result);
  // With what it costs, and where it was begun.
  PurchaseReport Describe(const std::string& productId, PurchaseReport report) const;
  void Report(const std::string& productId, const PurchaseReport& report) const;

  const std::string _key;  // of the payment server; empty where there is none

  // A purchase whose end somebody awaits.
  struct Started {
    std::string Reason, From;
    Callback<BillingResult> OnCompleted;
  };
  std::map<std::string, Started> _started;  // by product
  std::set<std::string> _delivered;         // products, since the store has last said that they were not bought
  std::set<std::string> _judged;            // transactions that the game server is looking at
  std::map<std::string, BillingProduct> _products;
  bool _isInitialized = false, _isInitializing = false, _isReady = false;
  int _queries = 0;  // that the store has not answered
  BillingProxy _proxy;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
