#include "startup/upgrades/UnlimitedInventoryLimitUtil.h"

#include "analytics/InventoryRecords.h"
#include "player/InventoryService.h"

namespace game {
void UnlimitedInventoryLimitUtil::TryLimitUnlimitedInventories() {
  using enum InventoryType;
  auto& inventory = InventoryService::Instance();
  bool isChanged = false;
  for (const auto type : {UnlimitedLife, UnlimitedLightningBooster, UnlimitedTimeBooster}) {
    const int64_t limit = InventoryService::GetUnlimitedLimit(type);
    const int64_t excess = inventory.GetItemLongAmount(type) - limit;
    if (excess <= 0) continue;
    const JsonInventory before;
    inventory.SetItemAmount(type, limit, {.Forced = true, .Sync = false});
    GameAnalytics::SendInventoryChangedData({"ForcedLimitMigration"}, type, -excess, before);
    isChanged = true;
  }
  if (isChanged) inventory.SendInventoryToBackend();
}
}  // namespace game
