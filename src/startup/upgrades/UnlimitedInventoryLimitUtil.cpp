/*
 * Cuts three unlimited items down to today's limits, reports each cut and then sends the inventory
 * to the server once.
 */
#include "startup/upgrades/UnlimitedInventoryLimitUtil.h"

#include "analytics/InventoryRecords.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"

namespace game {
void UnlimitedInventoryLimitUtil::TryLimitUnlimitedInventories() {
  using enum InventoryType;
  constexpr int64_t tolerance = 60;
  const auto& time = TimeService::Instance();
  const bool isTimeKnown = time.IsSurelyPast(0);
  // The second test is true when the real time is more than a minute ahead of the clock in use.
  if (!isTimeKnown || time.IsSurelyPast(time.CurrentTimeInSeconds() + tolerance)) return;
  auto& inventory = InventoryService::Instance();
  bool isChanged = false;
  for (const auto type : {UnlimitedLife, UnlimitedLightningBooster, UnlimitedTimeBooster}) {
    const int64_t limit = InventoryService::GetUnlimitedLimit(type);
    // With a limit of 1000 and an amount of 1500 the excess is 500, reported as -500.
    const int64_t excess = inventory.GetItemLongAmount(type) - limit;
    if (excess <= 0) continue;
    const JsonInventory before;
    // No sync here, because one call after the loop sends all the changes.
    inventory.SetItemAmount(type, limit, {.Forced = true, .Sync = false});
    GameAnalytics::SendInventoryChangedData({"ForcedLimitMigration"}, type, -excess, before);
    isChanged = true;
  }
  if (isChanged) inventory.SendInventoryToBackend();
}
}  // namespace game
