#include "startup/upgrades/UnlimitedInventoryLimitUtil.h"

#include "player/InventoryService.h"

namespace game {
void UnlimitedInventoryLimitUtil::TryLimitUnlimitedInventories() {
  using enum InventoryType;
  auto& inventory = InventoryService::Instance();
  bool isChanged = false;
  for (const auto type : {UnlimitedLife, UnlimitedLightningBooster, UnlimitedTimeBooster}) {
    const int64_t limit = InventoryService::GetUnlimitedLimit(type);
    if (inventory.GetItemLongAmount(type) <= limit) continue;
    inventory.SetItemAmount(type, limit, {.Forced = true, .Sync = false});
    // PENDING(analytics): GameAnalytics.SendInventoryChangedData with the reason "ForcedLimitMigration"
    isChanged = true;
  }
  if (isChanged) inventory.SendInventoryToBackend();
}
}  // namespace game
