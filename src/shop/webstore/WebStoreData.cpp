#include "shop/webstore/WebStoreData.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace game {
ServerJson WebStoreData::GroupOf(const ShopPackageBase& package) const {
  constexpr const char* keys[] = {"bundles",     "coins",       "rivet-pass", "single-offer",
                                  "flash-offer", "coin-frenzy", "no-ads",     "starter-offer"};
  return _json[keys[size_t(package.Type)]];
}
std::optional<ServerJson> WebStoreData::ProductOf(const ServerJson& group, const std::string& productId) {
  const auto products = group["products"].Elements();
  // If two products have the same id, the last one counts.
  const auto found = std::find_if(products.rbegin(), products.rend(),
                                  [&](const ServerJson& product) { return product["product_id"].Text() == productId; });
  return found == products.rend() ? std::nullopt : std::optional(*found);
}

bool WebStoreData::IsWebStoreEnabled(const ShopPackageBase& package) const {
  const ServerJson group = GroupOf(package);
  if (!group["web_store_enabled"].Flag()) return false;
  // A group without a list is for all packages of that kind.
  const auto products = group["products"].Elements();
  const bool hasList =
      std::ranges::any_of(products, [](const ServerJson& product) { return !product["product_id"].Text().empty(); });
  return !hasList || ProductOf(group, package.ProductId);
}
bool WebStoreData::IsFirstPurchaseEnabled(const ShopPackageBase& package) const {
  return GroupOf(package)["first_time_purchase_extra_enabled"].Flag();
}

int WebStoreData::GetBonusCoins(const ShopPackageBase& package, bool isFirstPurchase) const {
  const ServerJson group = GroupOf(package);
  const bool isFirst = isFirstPurchase && IsFirstPurchaseEnabled(package);
  if (const auto product = ProductOf(group, package.ProductId))
    return std::max((*product)[isFirst ? "first_time_purchase_extra_coin" : "extra_coin_amount"].Integer(), 0);
  const float ratio = float(group[isFirst ? "first_time_purchase_extra_ratio" : "extra_coin_ratio"].Number());
  return RoundUpBonus(ratio * float(package.Coins) / 100);
}
int WebStoreData::RoundUpBonus(float coins) const {
  if (!(coins > 0)) return 0;
  const ServerJson rounding = _json["extra_coin_rounding"];
  const float least = std::max(float(rounding["min_extra_amount"].Number()), coins);
  const float step = float(rounding["step"].Number());
  const double bonus = std::nearbyint(step > 0 ? step * std::ceil(least / step) : std::ceil(least));
  return int(std::min(double(INT_MAX), bonus));
}
}  // namespace game
