#pragma once
#include "analytics/InventoryRecords.h"
#include "foundation/containers/Listed.h"
#include "shop/billing/BillingProxy.h"
#include "ui/ShopService.h"

namespace game {
// What only purchases in the web store have.
struct WebPurchaseData {
  int BonusCoins = 0;  // on top
  bool IsFirstWebPurchase = false;
  std::string ProviderOrderId = "0";  // the payment service's number
  std::string Goods = {};             // WebOrder::Goods
};
// How a purchase has ended, for all who count them.
struct PurchaseReport {
  BillingResult Result{};
  BillingProduct Product{};
  std::string TransactionId{}, OrderId{};
  std::string Reason{}, From{};  // "TimeEGO", "ShopDialog"
  bool IsRetry = false;          // it was paid before, and nobody has waited for it now
  std::string ErrorCode{};
  std::optional<JsonInventory> Before{};  // what the player had, where he has got something
  std::optional<WebPurchaseData> Web{};
};
// Those of level offers say how often the player has gone on in this level: "TimeEGO-2".
std::string GetEvtShowReasonWithEgoCount(std::string_view reason);

// What runs now is told with each purchase. Each offer lists its own part.
struct ActiveOfferSource {
  int At;
  void (*Add)(std::vector<Payload>& offers);
  static std::vector<Payload> All();
};

namespace StoreAnalytics {
void Send(const PurchaseReport& report);
}
}  // namespace game
