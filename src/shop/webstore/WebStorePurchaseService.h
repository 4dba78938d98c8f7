#pragma once
#include "foundation/containers/LockCounter.h"
#include "foundation/tasks/StepwiseResult.h"
#include "player/ControllerInjectorBase.h"
#include "shop/webstore/XsollaWebStoreProvider.h"
#include "ui/ShopService.h"

namespace game {
struct PurchaseReport;
struct ShopPackageBase;

// Purchases in the web store: the game server makes an order, the payment service takes the money, and the game server
// hands over the paid order. An order that was paid is the player's whatever happens meanwhile: it is noted, and asked
// for again at each home screen.
class WebStorePurchaseService final
    : public ControllerInjectorBase<WebStorePurchaseService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::Offers> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override;

  bool IsAvailableForWebStore(const std::string& productId) const;
  // "4.99 €"; nothing if the product is not sold there.
  std::optional<std::string> GetPriceText(const std::string& productId) const;

  // As BillingAPIService::StartPurchase. `bonusCoins` are those that the player was promised.
  void StartPurchase(const ShopPackageBase& package, int bonusCoins, const std::string& reason, const std::string& from,
                     Callback<BillingResult> onCompleted);
  // Ends a purchase whose payment has not begun.
  void GiveUp();

 private:
  void TryInitializeProvider();
  void OnUserChanged();

  Routine Buy(WebOrder order);
  // Ends when the payment service has said how it went, the player has given up, or nobody waits for it any more.
  Routine WaitForPayment(std::string productId, StepwiseResult<PaymentWindow::Payment> payment);
  struct Ending {
    BillingResult Result{};
    std::string Error = "The order was not validated";  // for the statistics of a failed purchase
  };
  // Takes the goods of a paid order. If `isPatient`, it asks again for a while until the server has decided.
  Routine Validate(WebOrder order, bool isPatient, StepwiseResult<Ending> ending);
  BillingResult Grant(const WebOrder& order, const std::string& currency, const std::string& price);
  Routine TakePaidOrders(std::vector<WebOrder> listed);
  // Hands the result to whoever waits for the purchase.
  void Tell(BillingResult result, const std::string& error = {});
  void ReportFailure(const WebOrder& order, PurchaseReport report) const;
  bool IsAwaited(const WebOrder& order) const {
    return _session && _session->Order.TransactionId == order.TransactionId;
  }

  XsollaWebStoreProvider _provider;
  bool _isInitializing = false;
  int64_t _userId = 0;  // for whom the payment service is open

  struct Session {
    WebOrder Order;  // as far as it has come
    std::string Reason, From;
    Callback<BillingResult> OnCompleted;
  };
  std::optional<Session> _session;  // the purchase that somebody waits for
  RoutineHandle _buying;
  LockCounter _validating{"Web orders"};
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
