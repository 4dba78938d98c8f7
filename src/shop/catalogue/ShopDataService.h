#pragma once
#include "shop/catalogue/ShopSale.h"

namespace game {
// All that the shop sells: what always stands there, and what is on sale now.
class ShopDataService {
 public:
  // Null if nothing is sold under that id now.
  static ShopPackage GetShopPackageById(const std::string& productId);
  // The same for a product that is paid already. If its offer is over: what that price usually brings.
  static ShopPackage GetPackageToClaim(const std::string& productId);

  // The names of a product for statistics ("coin_500", "Mega Bundle") and of its purchase for the attribution kit. Both
  // are empty for unknown products.
  static std::string GetProductName(const std::string& productId);
  static std::string TryGetShopPackageAppsflyerName(const std::string& productId);
  // "4.99", in dollars; empty for unknown products.
  static std::string GetDefaultPrice(const std::string& productId);
  // All products whose prices the store is asked for. Works before any player's data is open.
  static std::vector<std::string> GetQueryInventoryProductIDs();
  // The price as the player reads it: that of the store, else the default one.
  static std::string GetPriceText(const ShopPackageBase& package);

  // What is on sale at that place now, best first.
  static std::vector<ShopEntry> LoadSales(const ShopPlace& place);
  // The same, together with what the shop always sells. The short list has two packages of coins and two others.
  static std::vector<ShopEntry> LoadShopPackageList(const ShopPlace& place);
  // Whether the package brings what the player came for, so that he need not pay twice.
  static bool DoesContentSufficient(const ShopPackageBase& package, const ShopPlace& place);
};

// "$4.99", "4.99 €"
std::string CreatePriceText(const std::string& price, const std::string& currency);
}  // namespace game
