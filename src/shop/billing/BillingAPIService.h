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

// The phone's store, for the whole game: what things cost, and how they are paid. What the store delivers is validated
// by the game server, granted to the player, and only then closed in the store. The store delivers everything again
// that was paid and not closed, at the next home screen.
class BillingAPIService final : public Service<BillingAPIService, ServiceScopeType::GeneralApplicationScope> {
 public:
  BillingAPIService();

  // Fetches the prices. Works before any database is open.
  void Initialize();

  // `reason` and `from` are for statistics. `onCompleted` is called once with the result, also if a scene or the player
  // changes before the store has answered.
  void StartPurchase(const std::string& productId, const std::string& reason, const std::string& from,
                     Callback<BillingResult> onCompleted);
  // Stops waiting for a silent store. If it sells the product after all, it arrives like an earlier purchase.
  void GiveUp(const std::string& productId) { Tell(productId, BillingResult::None); }
  // At each home screen: the store delivers again what is paid and was not closed.
  void RetryPurchases();

  // "4.99 €"; nothing if the store does not know the product, or could not be asked yet.
  std::optional<std::string> GetPriceText(const std::string& productId) const;
  const BillingProduct* GetBillingProduct(const std::string& productId) const;
  // Asks for the prices again, because the game has just heard of new products. `onAsked` is called before the store
  // answers, or when it cannot be asked now.
  void PerformQueryInventoryForOnDemandProductIds(Callback<> onAsked = {});
  // False in a game that plays alone: the store sells by itself, and there is no server to ask. True also while the
  // server cannot be reached.
  static bool HasServer();
  Event<> OnProductListReceived;

 private:
  void QueryInventory();
  Routine WaitUntilReady();
  Routine QueryAgain(Callback<> onAsked);
  BillingProduct ProductOf(const std::string& productId) const;

  Routine AskStore(std::string productId);
  Routine AskForDeliveries();
  Routine ReportFailure(BillingProxy::Failure failure, BillingResult result);
  // The way of a paid purchase: the game server validates it, the player gets it, the store closes it.
  void Receive(const BillingPurchase& purchase);
  Routine Believe(BillingPurchase purchase);
  void Approve(const BillingPurchase& purchase);
  void Consume(const BillingPurchase& purchase);
  // Hands the result to whoever waits for that product.
  void Tell(const std::string& productId, BillingResult result);
  // Adds what the product costs, and where its purchase was started.
  PurchaseReport Describe(const std::string& productId, PurchaseReport report) const;
  void Report(const std::string& productId, const PurchaseReport& report) const;

  const std::string _key;  // of the store

  // A purchase that somebody waits for.
  struct Started {
    std::string Reason, From;
    Callback<BillingResult> OnCompleted;
    bool IsAsked = false;  // the store has heard of it
  };
  std::map<std::string, Started> _started;  // by product
  std::set<std::string> _delivered;         // products delivered since the store last reported a failure for them
  std::set<std::string> _judged;            // transactions that the game server is validating
  std::map<std::string, BillingProduct> _products;
  bool _isInitialized = false, _isInitializing = false, _isReady = false;
  int _queries = 0;  // not answered by the store yet
  BillingProxy _proxy;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
