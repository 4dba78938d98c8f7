#pragma once
#include <map>

#include "engine/device/PaymentWindow.h"
#include "shop/billing/BillingProxy.h"
#include "shop/webstore/WebOrders.h"

namespace game {
// The payment service outside: it lets the player in, says what it sells, and opens its window over the game.
class XsollaWebStoreProvider final : public Life {
 public:
  // Whether the products are known. The player may still need a new token.
  bool IsInitialized() const { return !_products.empty(); }
  bool NeedsTokenRefresh() const;
  // Gets a new token if that is due, and asks for these products. `onEnd` hears whether they can be sold now.
  void Initialize(std::vector<std::string> productIds, Callback<bool> onEnd);
  // Null for products that are not sold there.
  const BillingProduct* GetBillingProduct(const std::string& productId) const;
  const std::string& LoginToken() const { return _loginToken; }

  void Purchase(const WebOrder& order, Callback<const PaymentWindow::Payment&> onPaid) const;
  // Called when another player signs in.
  void Reset() { _loginToken.clear(); }
  // The game server does not accept this token any more.
  void OnTokenRefused(const std::string& token) {
    if (token == _loginToken) Reset();
  }

 private:
  void FetchProducts(const std::vector<std::string>& productIds, Callback<bool> onEnd);

  std::map<std::string, BillingProduct> _products;
  std::string _loginToken;
  int64_t _tokenExpiryInSeconds = 0;  // of the server's clock
};
}  // namespace game
