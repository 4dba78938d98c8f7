#pragma once
#include <cstdint>

#include "foundation/scopes/Service.h"
#include "startup/InventoryType.h"

namespace game {
// What the player owns, and how far he has come. Whoever grants, spends or shows an item asks here.
class InventoryService final : public Service<InventoryService, ServiceScopeType::UserDataScope> {
 public:
  int GetItemAmount(InventoryType type) const;
  int64_t GetItemLongAmount(InventoryType type) const;
  // Held between 0 and the item's limit. Forced, boosters have none.
  void SetItemAmount(InventoryType type, int64_t amount, bool forced = false);
  void AddItemAmount(InventoryType type, int amount, bool forced = false);
  // False, and nothing happens, when there is not enough.
  bool TrySpendItemAmount(InventoryType type, int amount);

  int Coins() const { return GetItemAmount(InventoryType::Coin); }
  int CurrentLevel() const;
  void SetCurrentLevel(int level) { SetItemAmount(InventoryType::Level, level); }

  Event<> OnCoinsAmountChanged;
};
}  // namespace game
