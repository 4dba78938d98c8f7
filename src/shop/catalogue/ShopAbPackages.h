#pragma once
#include "foundation/scopes/Service.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
// The packages that a test puts in the place of the shop's own, once the store knows all of them. Their ids are those
// of the shop's own products with a suffix.
class ShopAbPackages final : public Service<ShopAbPackages, ServiceScopeType::ApplicationScope> {
 public:
  // Follows the test from now on.
  void Initialize();

  // Whether they are sold now.
  bool AreConfirmed() const { return _areConfirmed; }
  const std::vector<std::shared_ptr<const CoinPackage>>& Coins() const { return _coins; }
  // Includes those for players who have never paid.
  const std::vector<std::shared_ptr<const BundlePackage>>& Bundles() const { return _bundles; }

 private:
  void Read();
  void Confirm();
  std::vector<std::shared_ptr<const CoinPackage>> _coins;
  std::vector<std::shared_ptr<const BundlePackage>> _bundles;
  bool _areConfirmed = false;
  Subscription _changed, _pricesReceived;
};
}  // namespace game
