#pragma once
#include <span>

#include "shop/catalogue/ShopPackages.h"

namespace game {
// What the shop always sells. The store knows all of these products, and what the server tries out in their place has
// ids that begin with theirs.
class LocalSaleData {
 public:
  static constexpr std::string_view ProductIdPrefix = "net.tarvogames.morvik.";
  static std::span<const std::shared_ptr<const CoinPackage>> CoinPackages();
  static std::span<const std::shared_ptr<const BundlePackage>> BundlePackages();
  // Stands in the place of the first one for players who have never paid.
  static const std::shared_ptr<const BundlePackage>& BeginnerBundle();
};
}  // namespace game
