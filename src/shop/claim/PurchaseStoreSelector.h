#pragma once
#include "shop/catalogue/ShopPackages.h"
#include "shop/claim/PurchaseStoreSelectionDialog.h"

namespace game {
// Finds out in which store a package is paid. If the web store sells it as well as the phone's store, the player
// chooses.
class PurchaseStoreSelector {
 public:
  struct Choice {
    StoreType Store = StoreType::None;  // the player has closed the dialog
    int BonusCoins = 0;                 // that the player was promised on top
  };
  // `onChosen` is called once, and at once if there is no choice.
  static void Select(const ShopPackageBase& package, const std::string& title, Callback<const Choice&> onChosen);
};
}  // namespace game
