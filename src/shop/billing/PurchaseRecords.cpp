/*
 * Reports how purchases have ended to the statistics and to the attribution kit. Each
 * PurchaseReport becomes one large record, which gathers the level, the running offers, the
 * inventory and the data of the web store, if there is any. A purchase that did not succeed goes
 * to GameAnalytics alone, while a success is also told to AppsFlyer and Helvix. TrySendExcess
 * makes a report of its own from the inventory as it stands, so it belongs after the goods have
 * been granted. No state is kept here between calls, but a retry uses up its entry in the history
 * of uncompleted purchases.
 */
#include "shop/billing/PurchaseRecords.h"

#include <LevelData.pb.h>

#include <limits>

#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/GameAnalytics.h"
#include "analytics/RecordSources.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "database/dao/PurchaseHistoryDaos.h"
#include "engine/device/CrashReporter.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/texts/TextForm.h"
#include "gameplay/offers/EgoService.h"
#include "levels/data/LevelDataService.h"
#include "player/InventoryService.h"
#include "player/InventoryTypeUtil.h"
#include "player/TimeService.h"
#include "publisher/HelvixAnalyticsService.h"
#include "shop/catalogue/ShopDataService.h"

namespace game {
// Reasons other than the two offers to go on pass through unchanged. The count is that of the
// purchases already made, so after one bought time offer the result is "TimeEGO-2". Without an
// EgoService the number is 0, which a real count plus one does not give.
std::string GetEvtShowReasonWithEgoCount(std::string_view reason) {
  const bool isTime = reason == "TimeEGO";
  if (!isTime && reason != "SpaceEGO") return std::string(reason);
  const EgoService* offers = EgoService::Find();
  return fmt::format("{}-{}", reason,
                     !offers  ? 0
                     : isTime ? offers->TimeOfferPurchaseCount() + 1
                              : offers->SpaceOfferPurchaseCount() + 1);
}

namespace {
// Prefers the level that is loaded. Outside a level it names the one at the player's current
// index, and the text is empty if there is no data for that index either.
std::string LevelVersion() {
  const auto& levels = LevelDataService::Instance();
  if (const auto* loaded = levels.LevelData()) return loaded->name();
  const auto next = levels.GetClientLevelDataByIndex(InventoryService::Instance().CurrentLevel());
  return next ? next->name() : "";
}
// Whatever is not one of the three named results counts as "failed", and so would a value added to
// BillingResult later.
std::string_view StatusOf(BillingResult result) {
  if (result == BillingResult::Success) return "success";
  if (result == BillingResult::Canceled) return "cancelled";
  return result == BillingResult::PurchasePending ? "pending" : "failed";
}
// The last part of the store's name: "coin1".
std::string ShortNameOf(const std::string& productId) {
  // An id without a dot is returned whole, since npos + 1 wraps round to 0.
  return productId.substr(productId.rfind('.') + 1);
}

Payload RecordOf(const PurchaseReport& report) {
  const std::string& productId = report.Product.Identifier;
  // This lookup does not rebuild packages from the id alone, as GetPackageToClaim does. An offer
  // that is no longer listed may therefore give null, and its contents are then reported as
  // nullopt.
  const ShopPackage package = ShopDataService::GetShopPackageById(productId);
  Payload record = JsonBaseData();
  record.Add("game_session_id", AnalyticsCommonDataService::Instance().SessionId())
      .Add("level_version", LevelVersion())
      .Add("level_info", GetLoadedLevelInfo())
      .Add("active_offers", ActiveOfferSource::All())
      .Add("package_contents", package ? package->ContentsForAnalytics() : std::nullopt)
      .Add("inventory", JsonInventory().Serialize())
      .Add("previous_inventory", report.Before ? std::optional(report.Before->Serialize()) : std::nullopt)
      .Add("product_id", productId)
      .Add("product_id_short", ShortNameOf(productId))
      .Add("transaction_id", report.TransactionId)
      .Add("order_id", report.OrderId)
      .Add("trigger_reason", report.IsRetry ? "RetryPurchase" : GetEvtShowReasonWithEgoCount(report.Reason))
      .Add("from", report.IsRetry ? "Restore" : report.From)
      .Add("status", StatusOf(report.Result))
      .Add("error_code", report.ErrorCode)
      .Add("purchase_method", report.Web ? "xsolla" : "native")
      .Add("bonus_coin", report.Web ? report.Web->BonusCoins : 0)
      .Add("first_web_purchase", report.Web && report.Web->IsFirstWebPurchase)
      .Add("xsolla_order_id", report.Web ? report.Web->ProviderOrderId : "")
      .Add("s2s_enabled", KeyPrefsUtils::IsAppsflyerS2SEnabledByConfig());
  // A retry replaces the reason and the origin above with fixed texts, so the real ones are added
  // below under names of their own.
  if (!report.IsRetry) return record;
  // Where the purchase was started, in this session or an earlier one.
  const auto begun = UncompletedPurchaseHistoryDao::Instance().TryGetEntityByBundleIdAndRemove(productId);
  // The lookup also takes the entry out of the history, so it must run once per report, and only
  // for retries. Without an entry both texts are "Unknown".
  return std::move(record)
      .Add("retry_from", begun ? begun->From : "Unknown")
      .Add("retry_reason", begun ? begun->Reason : "Unknown");
}

// The game server reports the purchase to the attribution kit as well, since it has seen the receipt.
void TellAttribution(const BillingProduct& product) {
  auto& attribution = AppsFlyerService::Instance();
  // Without a product there is neither a price nor a name to send. The purchase is still counted,
  // as a bare event, and the crash reporter notes the case.
  if (product.Identifier.empty()) {
    CrashReporter::Instance().LogEvent("AppsFlyerBillingProductNull");
    return attribution.SendEvent({.Name = "purchase", .IsSentByS2S = true});
  }
  const AttributionTexts parameters{{"af_currency", product.Currency},
                                    {"af_revenue", product.Price},
                                    {"af_content_name", ShopDataService::GetProductName(product.Identifier)}};
  // A sale is sent under the general name and under that of its package, for example "purchase"
  // and "purchase_probundle". A package without an event name sends only the first.
  for (const std::string& name :
       {std::string("purchase"), ShopDataService::TryGetShopPackageAppsflyerName(product.Identifier)})
    if (!name.empty())
      attribution.SendEvent({.Name = name, .Parameters = parameters, .IsS2S = true, .IsSentByS2S = true});
}
}  // namespace

std::vector<Payload> ActiveOfferSource::All() {
  std::vector<Payload> offers;
  // Sources append to the same list, so one source can add several offers or none.
  for (const ActiveOfferSource& source : Listed<ActiveOfferSource>::All()) source.Add(offers);
  return offers;
}

void StoreAnalytics::Send(const PurchaseReport& report) {
  const BillingProduct& product = report.Product;
  const bool isSuccess = report.Result == BillingResult::Success;
  GameAnalytics::Send({.Name = isSuccess ? "PurchaseSuccess" : "PurchaseFail",
                       .Text1 = ShortNameOf(product.Identifier),
                       .Text2 = product.Price,
                       .Text3 = product.Currency,
                       .Data = RecordOf(report)});
  // The services below count revenue, so a cancelled, pending or failed purchase must not get past
  // this line.
  if (!isSuccess) return;
  TellAttribution(product);
  HelvixAnalyticsService::Instance().SendPurchaseEvent({.Product = product.Identifier,
                                                        .Price = product.Price,
                                                        .Currency = product.Currency,
                                                        .Time = TimeService::Instance().CurrentTimeInMilliseconds(),
                                                        .TransactionId = report.TransactionId});
}
void StoreAnalytics::TrySendExcess(const std::vector<RewardData>& goods, const JsonInventory& before) {
  // Amounts are compared in 64 bits, because a sum of coins beyond the largest int could not be
  // seen in an int.
  constexpr int64_t itemLimit = 65535, coinLimit = std::numeric_limits<int>::max();
  std::map<InventoryType, int64_t> excess;
  // Only the kinds of goods in this purchase are looked at, and what counts is the amount owned
  // now, not the amount bought. A kind that is listed twice just writes the same entry again.
  for (const auto& [type, amount] : goods) {
    const int64_t limit = type == InventoryType::Coin ? coinLimit : itemLimit;
    const int64_t owned = InventoryService::Instance().GetItemLongAmount(type);
    // With 65540 of a booster the excess is 5, and with exactly 65535 there is none. Unlimited
    // types are left out, whatever their amount.
    if (owned > limit && !InventoryTypeUtil::IsUnlimited(type)) excess[type] = owned - limit;
  }
  if (excess.empty()) return;
  GameAnalytics::Send({.Name = "ExcessPurchase",
                       .Data = JsonBaseData()
                                   .Add("inventory", JsonInventory().Serialize())
                                   .Add("previous_inventory", before.Serialize())
                                   .Add("excess_inventory", JsonInventory(std::move(excess)).Serialize())});
}
}  // namespace game
