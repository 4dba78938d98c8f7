#include "shop/webstore/XsollaWebStoreProvider.h"

#include "analytics/Payload.h"
#include "backend/GameBackendService.h"
#include "database/DatabaseHelperService.h"
#include "engine/core/Base64.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "player/TimeService.h"
#include "shop/webstore/WebPurchaseCommands.h"
#include "shop/webstore/XsollaActions.h"

namespace game {
namespace {
// The seller as the payment service knows him. The numbers are for the bookkeeping of the game's maker.
struct WebStoreSettings : Record {
  std::string Address, Storefront;
  int FinanceSku = 0, ClientId = 0;
  FIELDS(Record, Address, Storefront, FinanceSku, ClientId)
};
WebStoreSettings WebStore() {
  return Settings::Section<WebStoreSettings>("WebStore");
}
}  // namespace

bool XsollaWebStoreProvider::NeedsTokenRefresh() const {
  return _loginToken.empty() || TimeService::Instance().CurrentTimeInSeconds() >= _tokenExpiryInSeconds;
}
void XsollaWebStoreProvider::Initialize(std::vector<std::string> productIds, Callback<bool> onEnd) {
  if (!NeedsTokenRefresh()) return FetchProducts(productIds, std::move(onEnd));
  const auto enter = [this, productIds, onEnd](const pb::GetXsollaLoginTokenResponseMessage* login,
                                               const std::string& error) {
    if (!login) {
      LogManager::LogWarning(LogTag::WebPurchase, "Xsolla login failed, no access token received. {}", error);
      GameAnalytics::SendXsollaActionEvent("XsollaLoginError", "", error, "No access token received");
      return onEnd(false);
    }
    _loginToken = login->token();
    _tokenExpiryInSeconds = login->expiresatmillis() / 1000;
    LogManager::LogInfo(LogTag::WebPurchase, "Web store access token refreshed.");
    PaymentWindow::Instance().SignIn({Settings::WithSlash(WebStore().Address), _loginToken, login->issandbox()});
    FetchProducts(productIds, onEnd);
  };
  GameBackendService::Instance().Send(
      std::make_shared<GetXsollaLoginTokenCommand>(GetXsollaLoginTokenCommand::End{this, enter}));
}
void XsollaWebStoreProvider::FetchProducts(const std::vector<std::string>& productIds, Callback<bool> onEnd) {
  const auto take = [this, onEnd](const std::vector<PaymentWindow::Product>& products) {
    constexpr double millionths = 1e6;
    for (const auto& product : products)
      _products[product.Id] = {product.Currency, product.Id, fmt::format("{:.2f}", double(product.Price) / millionths)};
    if (products.empty()) {
      LogManager::LogWarning(LogTag::WebPurchase, "Xsolla init failed: [NoProducts] It sells nothing");
      GameAnalytics::SendXsollaActionEvent("XsollaLoginError", "", "NoProducts", "It sells nothing");
    } else {
      LogManager::LogInfo(LogTag::WebPurchase, "Xsolla initialized with {0} products.", _products.size());
    }
    onEnd(!products.empty());
  };
  PaymentWindow::Instance().FetchProducts(productIds, {this, take});
}
const BillingProduct* XsollaWebStoreProvider::GetBillingProduct(const std::string& productId) const {
  const auto found = _products.find(productId);
  return found == _products.end() ? nullptr : &found->second;
}

void XsollaWebStoreProvider::Purchase(const WebOrder& order, Callback<const PaymentWindow::Payment&> onPaid) const {
  const WebStoreSettings settings = WebStore();
  const std::string payload = Payload()
                                  .Add("kq_finance_sku", settings.FinanceSku)
                                  .Add("kq_app_id", "")
                                  .Add("kq_storefront", settings.Storefront)
                                  .Add("client_id", settings.ClientId)
                                  .Add("sku", order.ProductId)
                                  .Text();
  DatabaseHelperService::SecureUserDatabase();  // nobody else knows what he has ordered
  PaymentWindow::Instance().Pay({order.ProductId, order.TransactionId, ToBase64(payload)}, std::move(onPaid));
}
}  // namespace game
