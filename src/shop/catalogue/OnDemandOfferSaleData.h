#pragma once
#include <optional>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
// Products of offers that the server sends. Their ids say the kind of offer and a price, as "...morvik.offer_5" for
// 4.99, so that a purchase can also be claimed when its offer is long over.
class OnDemandOfferSaleData final : public Service<OnDemandOfferSaleData, ServiceScopeType::GeneralApplicationScope> {
 public:
  struct Product {
    ShopPackageType Type{};  // SpecialOffer, FlashOffer, CoinFrenzy or NoAds
    int PricePoint = 0;
    std::string Name;          // "offer_5", for statistics
    std::string DefaultPrice;  // "4.99"
  };
  // None for products of the shop itself, and for what the game does not know.
  static std::optional<Product> Read(const std::string& productId);
  // What an offer of that price usually holds.
  static ShopPackage TryGetOnDemandOfferFallbackPackage(const std::string& productId);

  // Asks the store for the price of the product, now and with each later query.
  void PerformQuery(const std::string& productId);
  const std::vector<std::string>& QueriedProductsIds() const { return _queried; }

 private:
  std::vector<std::string> _queried;
};
}  // namespace game
