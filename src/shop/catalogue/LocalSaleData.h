#pragma once
#include <span>

#include "shop/catalogue/ShopPackages.h"

namespace game {
// What the shop always sells. The store knows all of these products. Variants that the server tries out in their place
// have ids that begin with theirs.
class LocalSaleData {
 public:
  static constexpr std::string_view ProductIdPrefix = "net.tarvogames.morvik.";
  static std::span<const std::shared_ptr<const CoinPackage>> CoinPackages();
  static std::span<const std::shared_ptr<const BundlePackage>> BundlePackages();
  // Takes the place of the first bundle for players who have never paid.
  static const std::shared_ptr<const BundlePackage>& BeginnerBundle();
};
}  // namespace game
