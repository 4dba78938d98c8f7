#pragma once
#include "shop/catalogue/ShopPackages.h"
#include "shop/claim/PurchaseStoreSelectionDialog.h"

namespace game {
// Where a package is paid: with the phone's store, or in the web store where that sells it, too. Then the player
// chooses.
class PurchaseStoreSelector {
 public:
  struct Choice {
    StoreType Store = StoreType::None;  // he has left
    int BonusCoins = 0;                 // that he was promised on top
  };
  // `onChosen` is called once, and at once where there is no choice.
  static void Select(const ShopPackageBase& package, const std::string& title, Callback<const Choice&> onChosen);
};
}  // namespace game
