/*
 * Reads and writes the player's item amounts through InventoryDao, which holds the values; the
 * service keeps no copy. Adding and spending both end in SetItemAmount, so its limits hold for
 * them as well.
 */
#include "startup/InventoryService.h"

#include <algorithm>

#include "database/dao/InventoryDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr int64_t BoosterLimit = 999;
constexpr int64_t MaxLives = 5;  // PENDING(startup): LifeService.MaxLifeAmount

// Relies on the order of InventoryType: whatever lies between these two values counts as a
// booster.
bool IsBooster(InventoryType type) {
  return type >= InventoryType::TimeBooster && type <= InventoryType::FreezeBooster;
}
}  // namespace

int64_t InventoryService::GetItemLongAmount(InventoryType type) const {
  return InventoryDao::Instance().GetInventoryLongAmount(type);
}
int InventoryService::GetItemAmount(InventoryType type) const {
  return InventoryDao::Instance().GetInventoryAmount(type);
}
int InventoryService::CurrentLevel() const {
  // With no level stored yet, the player counts as being at level 1.
  return std::max(GetItemAmount(InventoryType::Level), 1);
}

void InventoryService::SetItemAmount(InventoryType type, int64_t amount, bool forced) {
  if (type == InventoryType::Life) amount = std::min(amount, MaxLives);
  // A stock above the limit is kept but cannot grow unless forced. Holding 500, a set to 1100
  // gives 999; holding 1200, a set to 1300 gives 1200 and a set to 1199 is taken as it is. The
  // limit on lives above holds even when forced.
  if (IsBooster(type) && !forced) amount = std::min(amount, std::max(BoosterLimit, GetItemLongAmount(type)));
  amount = std::max<int64_t>(amount, 0);
  InventoryDao::Instance().SetItemAmount(type, amount, false);
  LogManager::LogInfo(LogTag::Inventory, "Amount set as {0} for inventory entry with id: {1}.", amount, int(type));
  // Raised after the new amount is stored, so listeners that ask for the coins get the new value.
  // It is also raised when the amount stays the same.
  if (type == InventoryType::Coin) OnCoinsAmountChanged();
}
void InventoryService::AddItemAmount(InventoryType type, int amount, bool forced) {
  LogManager::LogInfo(LogTag::Inventory, "Trying to add {0} to inventory entry with id: {1}.", amount, int(type));
  // The sum is made in 64 bits, so a large stock does not overflow an int. A negative amount takes
  // away, down to 0.
  SetItemAmount(type, GetItemLongAmount(type) + amount, forced);
}
bool InventoryService::TrySpendItemAmount(InventoryType type, int amount) {
  LogManager::LogInfo(LogTag::Inventory, "Trying to spend {0} from inventory entry with id: {1}.", amount, int(type));
  const int64_t available = GetItemLongAmount(type);
  if (available < amount) {
    LogManager::LogInfo(LogTag::Inventory,
                        "Insufficient amount of inventory entry with id: {0}. Required: {1} - Available: {2}",
                        int(type), amount, available);
    return false;
  }
  SetItemAmount(type, available - amount);
  LogManager::LogInfo(LogTag::Inventory, "Spent {0} from inventory entry with id: {1}.", amount, int(type));
  return true;
}
}  // namespace game
