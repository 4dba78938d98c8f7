#include "shop/webstore/WebPurchaseCommands.h"

#include <algorithm>

#include "analytics/AnalyticsAPIService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/GameScene.h"
#include "foundation/texts/TextForm.h"
#include "shop/catalogue/ShopDataService.h"
#include "system/DeviceUtils.h"

namespace game {
static bool HasDone(const char* command, int status) {
  constexpr int done = 1;
  if (status != done) LogManager::LogWarning(LogTag::WebPurchase, "{} was refused: {}", command, status);
  return status == done;
}

void GetXsollaLoginTokenCommand::OnReply(const Answer& answer) {
  const int status = answer.status();
  if (HasDone("The login", status)) return _onEnd(&answer, "");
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
  if (HasDone("An order", status)) return _onEnd(answer.transactionid(), "");
  _onEnd("", status == 2 ? "Invalid product" : status == 3 ? "Create order failed" : "Xsolla create order failed");
}
void GetNonConsumedXsollaProductsCommand::OnReply(const Answer& answer) {
  std::vector<WebOrder> orders;
  if (HasDone("The list of orders", answer.status()))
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
  const auto& order = answer.orderdata();
  // "12" becomes "12.00"; what is no number stays as it is.
  const auto price = ParseNumber<double>(order.amount());
  _onJudged({.Status = isKnown ? WebPurchaseValidationStatus(status) : Error,
             .RetryAfterMillis = std::max<int64_t>(answer.retryaftermillis(), 0),
             .Currency = order.currency(),
             .Price = price ? fmt::format("{:.2f}", *price) : order.amount()});
}
}  // namespace game
