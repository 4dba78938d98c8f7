#include "shop/webstore/WebPurchaseCommands.h"

#include <algorithm>

#include "analytics/AnalyticsAPIService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/GameScene.h"
#include "foundation/texts/TextForm.h"
#include "shop/catalogue/ShopDataService.h"
#include "system/DeviceUtils.h"

namespace game {
static constexpr int Done = 1;
static void LogRefusal(std::string_view refusal, int status) {
  LogManager::LogWarning(LogTag::WebPurchase, "{}: {}", refusal, status);
}

void GetXsollaLoginTokenCommand::OnReply(const Answer& answer) {
  const int status = answer.status();
  if (status == Done) return _onEnd(&answer, "");
  LogRefusal(status == 2   ? "Xsolla provider has unavailable status provider"
             : status == 3 ? "Xsolla get login request rejected by Xsolla provider"
                           : "Xsolla login token request returned status",
             status);
  _onEnd(nullptr, status == 2   ? "Xsolla provider has unavailable"
                  : status == 3 ? "Xsolla get login request rejected"
                                : fmt::format("GetXsolla login token reply failed. Status: {}", status));
}

static CommandRules ForThisScene() {
  const GameScene* scene = GameScene::Open();
  return {.UserIdBound = true, .ScopeIdBound = scene ? scene->Scope : ServiceScopeType::None};
}
CreateXsollaPurchaseOrderCommand::CreateXsollaPurchaseOrderCommand(const std::string& productId, End onEnd)
    : CommandOf(ForThisScene()), _onEnd(std::move(onEnd)) {
  _request.set_productid(productId);
}
void CreateXsollaPurchaseOrderCommand::OnReply(const Answer& answer) {
  const int status = answer.status();
  if (status == Done) return _onEnd(answer.transactionid(), "");
  LogRefusal(status == 2 ? "Xsolla create order failed cause of invalid product" : "Xsolla create order failed",
             status);
  _onEnd("", status == 2 ? "Invalid product" : status == 3 ? "Create order failed" : "Xsolla create order failed");
}
void ExpireXsollaPurchaseOrderCommand::OnReply(const Answer& answer) {
  LogManager::LogInfo(LogTag::WebPurchase, "Xsolla order expire reply status: {0}", answer.status());
}
void GetNonConsumedXsollaProductsCommand::OnReply(const Answer& answer) {
  std::vector<WebOrder> orders;
  if (answer.status() != Done)
    LogRefusal("Getting non consumed xsolla purchases failed", answer.status());
  else
    for (const auto& order : answer.products())
      orders.push_back({.TransactionId = order.transactionid(),
                        .ProductId = order.productid(),
                        .ProviderOrderId = order.xsollaorderid(),
                        .ProviderTransactionId = order.xsollatransactionid()});
  _onEnd(orders);
}

ValidateXsollaPurchaseCommand::ValidateXsollaPurchaseCommand(const WebOrder& order, const std::string& loginToken,
                                                             Callback<const Verdict&> onJudged)
    : CommandOf(ForThisPlayer), _onJudged(std::move(onJudged)) {
  constexpr int phoneStore = 1;
  _request.set_xsollaorderid(order.ProviderOrderId);
  _request.set_xsollatransactionid(order.ProviderTransactionId);
  _request.set_xsollalogintoken(loginToken);
  _request.set_productid(order.ProductId);
  _request.set_transactionid(order.TransactionId);
  _request.set_appsflyerproductname(ShopDataService::TryGetShopPackageAppsflyerName(order.ProductId));
  _request.set_deviceidhash(MD5Utils::Md5Sum(AnalyticsAPIService::Instance().GetDeviceIdWithSourceInfo().Id));
  _request.set_store(phoneStore);
}
void ValidateXsollaPurchaseCommand::OnReply(const Answer& answer) {
  using enum WebPurchaseValidationStatus;
  const int status = answer.status() - 1;
  const bool isKnown = status >= int(Success) && status < int(Error);
  if (isKnown)
    LogManager::LogInfo(LogTag::WebPurchase, "Xsolla validate purchase returned {0}. Retry after: {1}ms.",
                        EnumText(WebPurchaseValidationStatus(status)), answer.retryaftermillis());
  else
    LogManager::LogError(LogTag::Purchase, "Unexpected status in validate web purchase command. Status: {0}",
                         answer.status());
  const auto& order = answer.orderdata();
  // "12" becomes "12.00"; what is no number stays as it is.
  const auto price = ParseNumber<double>(order.amount());
  _onJudged({.Status = isKnown ? WebPurchaseValidationStatus(status) : Error,
             .RetryAfterMillis = std::max<int64_t>(answer.retryaftermillis(), 0),
             .Currency = order.currency(),
             .Price = price ? fmt::format("{:.2f}", *price) : order.amount()});
}
}  // namespace game
