#pragma once
#include <map>

#include "engine/device/PaymentWindow.h"
#include "shop/billing/BillingProxy.h"
#include "shop/webstore/WebOrders.h"

namespace game {
// The payment service outside: it lets the player in, says what it sells, and opens its window over the game.
class XsollaWebStoreProvider final : public Life {
 public:
  // It knows its products, though the player may have to be let in anew.
  bool IsInitialized() const { return !_products.empty(); }
  bool NeedsTokenRefresh() const;
  // Lets him in where that is due, and asks for these products. `onEnd` hears whether it can sell now.
  void Initialize(std::vector<std::string> productIds, Callback<bool> onEnd);
  // Null for what it does not sell.
  const BillingProduct* GetBillingProduct(const std::string& productId) const;
  const std::string& LoginToken() const { return _loginToken; }

  void Purchase(const WebOrder& order, Callback<const PaymentWindow::Payment&> onPaid) const;
  // Another player comes.
  void Reset() { _loginToken.clear(); }

 private:
  void FetchProducts(const std::vector<std::string>& productIds, Callback<bool> onEnd);

  std::map<std::string, BillingProduct> _products;
  std::string _loginToken;
  int64_t _tokenExpiryInSeconds = 0;  // of the server's clock
};
}  // namespace game
