/*
 * Carries a purchase to the game server and turns the server's answer into a Verdict. The
 * constructor fills the request from the purchase, and takes only currency and price from the
 * store's product. OnReply then judges an answer that has arrived, while OnFailure passes on
 * Unknown, so the caller hears of both through the same callback.
 */
#include "shop/billing/ValidatePaymentCommand.h"

#include "analytics/AnalyticsAPIService.h"
#include "foundation/logging/LogManager.h"
#include "shop/catalogue/ShopDataService.h"
#include "system/DeviceUtils.h"

namespace game {
ValidatePaymentCommand::ValidatePaymentCommand(const BillingPurchase& purchase, const BillingProduct& product,
                                               Callback<Verdict> onJudged)
    : CommandOf({.TimeoutInSeconds = 18, .UserIdBound = true}), _onJudged(std::move(onJudged)) {
  constexpr int phoneStore = 1;
  _request.set_store(phoneStore);
  _request.set_message(purchase.Signature);
  _request.set_receipt(purchase.TransactionInfo);
  _request.set_transactionid(purchase.TransactionId);
  _request.set_productid(purchase.ProductId);
  _request.set_currency(product.Currency);
  _request.set_price(product.Price);
  _request.set_productname(ShopDataService::GetProductName(purchase.ProductId));
  _request.set_appsflyerproductname(ShopDataService::TryGetShopPackageAppsflyerName(purchase.ProductId));
  _request.set_deviceidhash(MD5Utils::Md5Sum(AnalyticsAPIService::Instance().GetDeviceIdWithSourceInfo().Id));
}

void ValidatePaymentCommand::OnReply(const Answer& answer) {
  constexpr int paid = 200, keepOpen = 2;
  LogManager::LogInfo(LogTag::Purchase, "Payment verification done. Result: {0}", answer.result());
  // The advice is read only if the result is not 200. A result of 400 with advice 2 gives Refused,
  // and with any other advice RefusedForGood, so a missing advice closes the purchase.
  _onJudged(answer.result() == paid              ? Verdict::Paid
            : answer.adviceconsume() == keepOpen ? Verdict::Refused
                                                 : Verdict::RefusedForGood);
}
}  // namespace game
