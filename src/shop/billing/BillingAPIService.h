#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "foundation/tasks/StepwiseResult.h"
#include "shop/billing/BillingProxy.h"
#include "ui/ShopService.h"

namespace game {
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
  // At each home screen: the store delivers again what is paid and was not closed.
  void RetryPurchases();

  // "4.99 €"; nothing where the store does not know the product, or could not be asked yet.
  std::optional<std::string> GetPriceText(const std::string& productId) const;
  const BillingProduct* GetBillingProduct(const std::string& productId) const;
  // Asks for the prices of products that were heard of just now. `onDone` follows in any case.
  void PerformQueryInventoryForOnDemandProductIds(Callback<> onDone = {});
  // New prices are there.
  Event<> OnProductListReceived;

 private:
  void QueryInventory();
  // True at once, or when the store has answered.
  Routine WaitUntilReady(StepwiseResult<bool> isReady);
  Routine AskStore(std::string productId, std::string payload);
  Routine ReportFailure(BillingProxy::Failure failure, BillingResult result);

  void OnPurchases(const std::vector<BillingPurchase>& purchases, bool isRetry);
  void Validate(const BillingPurchase& purchase, bool isRetry);
  Routine ApproveSoon(BillingPurchase purchase, bool isRetry);
  void Approve(const BillingPurchase& purchase, bool isRetry);
  void Refuse(const BillingPurchase& purchase, bool shouldConsume);
  void Consume(const BillingPurchase& purchase);
  // Whoever waits for that product hears how it has ended.
  void Tell(const std::string& productId, BillingResult result);
  void TellAllThatNothingWasSaid();

  // A purchase that was begun and has not ended.
  struct Started {
    std::string Reason, From;
    Callback<BillingResult> OnCompleted;
  };
  std::map<std::string, Started> _started;  // by product
  std::set<std::string> _validated;         // transactions that the game server is looking at
  std::map<std::string, BillingProduct> _products;
  bool _isInitialized = false, _isInitializing = false, _isReady = false;
  int _queries = 0;  // on their way
  BillingProxy _proxy;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
