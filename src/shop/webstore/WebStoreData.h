#pragma once
#include "foundation/data/ServerJson.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
// What the server says of the web store: which packages it sells, and the coins that come on top of them.
class WebStoreData {
 public:
  explicit WebStoreData(const std::string& json) : _json(ServerJson::Parse(json)) {}

  bool IsEnabled() const { return _json["is_enabled"].Flag(); }
  bool IsWebStoreEnabled(const ShopPackageBase& package) const;
  // Whether the player's first purchase there brings more coins.
  bool IsFirstPurchaseEnabled(const ShopPackageBase& package) const;
  int GetBonusCoins(const ShopPackageBase& package, bool isFirstPurchase) const;

 private:
  ServerJson GroupOf(const ShopPackageBase& package) const;
  // None if the group does not name the product.
  static std::optional<ServerJson> ProductOf(const ServerJson& group, const std::string& productId);
  int RoundUpBonus(float coins) const;

  const ServerJson _json;
};
}  // namespace game
