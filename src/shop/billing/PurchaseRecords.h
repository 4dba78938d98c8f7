#pragma once
#include "analytics/InventoryRecords.h"
#include "foundation/containers/Listed.h"
#include "shop/billing/BillingProxy.h"
#include "ui/ShopService.h"

namespace game {
// What only purchases in the web store have.
struct WebPurchaseData {
  int BonusCoins = 0;  // granted on top of the package
  bool IsFirstWebPurchase = false;
  std::string ProviderOrderId = "0";  // the payment service's number
  std::string Goods = {};             // WebOrder::Goods
};
// How a purchase has ended, for the statistics.
struct PurchaseReport {
  BillingResult Result{};
  BillingProduct Product{};
  std::string TransactionId{}, OrderId{};
  std::string Reason{}, From{};  // "TimeEGO", "ShopDialog"
  bool IsRetry = false;          // it was paid earlier, and nobody has waited for it now
  std::string ErrorCode{};
  std::optional<JsonInventory> Before{};  // what the player had before the purchase was granted
  std::optional<WebPurchaseData> Web{};
};
// The reason of an offer to go on gets the number that the next purchase has in this try at the level: "TimeEGO-2".
std::string GetEvtShowReasonWithEgoCount(std::string_view reason);

// Each purchase is reported together with the offers that run at that time. Each offer lists its own part.
struct ActiveOfferSource {
  int At;
  void (*Add)(std::vector<Payload>& offers);
  static std::vector<Payload> All();
};

namespace StoreAnalytics {
void Send(const PurchaseReport& report);
// Reports a purchase after which the player has more of an item than anybody should. He keeps it all, since he has paid
// for it.
void TrySendExcess(const std::vector<RewardData>& goods, const JsonInventory& before);
}  // namespace StoreAnalytics
}  // namespace game
