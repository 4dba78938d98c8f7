#pragma once
#include "shop/catalogue/ShopSale.h"

namespace game {
// All that the shop sells: what always stands there, and what is on sale now.
class ShopDataService {
 public:
  // Null where nothing is sold under that id now.
  static ShopPackage GetShopPackageById(const std::string& productId);
  // The same for a product that is paid already. Where its offer is over, it is what such an offer usually holds.
  static ShopPackage GetPackageToClaim(const std::string& productId);

  // For statistics: "coin_500", "Mega Bundle"; and the name of its purchase for the attribution kit. Both are empty for
  // what nobody knows.
  static std::string GetProductName(const std::string& productId);
  static std::string TryGetShopPackageAppsflyerName(const std::string& productId);
  // "4.99", in dollars; empty for what nobody knows.
  static std::string GetDefaultPrice(const std::string& productId);
  // All whose prices the store is asked for. Works before any player's data is open.
  static std::vector<std::string> GetQueryInventoryProductIDs();
  // As the player reads it: the store's price, else the usual one.
  static std::string GetPriceText(const ShopPackageBase& package);

  // What is on sale there now, best first.
  static std::vector<ShopEntry> LoadSales(const ShopPlace& place);
  // The same with what the shop always has. The short list has two packages of coins and two others.
  static std::vector<ShopEntry> LoadShopPackageList(const ShopPlace& place);
  // Whether it brings what the player came for, so that he need not pay twice.
  static bool DoesContentSufficient(const ShopPackageBase& package, const ShopPlace& place);
};

// "$4.99", "4.99 €"
std::string CreatePriceText(const std::string& price, const std::string& currency);
}  // namespace game
