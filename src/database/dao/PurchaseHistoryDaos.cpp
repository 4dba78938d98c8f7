/*
 * Keeps two records of purchases: those made, in a table of limited length, and those not
 * completed, with the reason. Both Record methods clear old rows before they insert the new one,
 * inside one Write.
 */
#include "database/dao/PurchaseHistoryDaos.h"

namespace game {
const TableOf<PurchaseHistoryEntity> PurchaseHistoryEntity::Table{"purchase_history",
                                                                  {{"id", &PurchaseHistoryEntity::Id, CountedKey},
                                                                   {"bundleId", &PurchaseHistoryEntity::BundleId},
                                                                   {"bundleValue", &PurchaseHistoryEntity::BundleValue},
                                                                   {"currency", &PurchaseHistoryEntity::Currency},
                                                                   {"price", &PurchaseHistoryEntity::Price},
                                                                   {"timestamp", &PurchaseHistoryEntity::Timestamp},
                                                                   {"isRetry", &PurchaseHistoryEntity::IsRetry}}};
const TableOf<UncompletedPurchaseHistoryEntity> UncompletedPurchaseHistoryEntity::Table{
    "uncompleted_purchase_history",
    {{"id", &UncompletedPurchaseHistoryEntity::Id, CountedKey},
     {"bundleId", &UncompletedPurchaseHistoryEntity::BundleId},
     {"reason", &UncompletedPurchaseHistoryEntity::Reason},
     {"shopFrom", &UncompletedPurchaseHistoryEntity::From}}};

// Trims in batches, not at every purchase: at 50 rows the oldest 10 go and the new one makes 41,
// so the next nine purchases delete nothing.
void PurchaseHistoryDao::Record(PurchaseHistoryEntity purchase) {
  constexpr int most = 50, forgotten = 10;
  Write([&] {
    const auto count = SqlInteger(Database().ExecuteObjectQuery("SELECT COUNT(*) FROM purchase_history"));
    if (count >= most) DeleteAllButNewest(int(count) - forgotten);
    InsertEntity(std::make_shared<PurchaseHistoryEntity>(std::move(purchase)));
  });
}
// Covers the purchases that are still in the table, not those that Record has dropped.
int PurchaseHistoryDao::GetTotalBundleValue() {
  return int(SqlInteger(Database().ExecuteObjectQuery("SELECT SUM(bundleValue) FROM purchase_history")));
}

void UncompletedPurchaseHistoryDao::Record(const std::string& bundleId, const std::string& from,
                                           const std::string& reason) {
  Write([&] {
    RemoveByBundleId(bundleId);
    // The entity takes the reason before the place, the other way round than the parameters. Both
    // are strings, so the compiler would not notice a swap.
    InsertEntity(std::make_shared<UncompletedPurchaseHistoryEntity>(std::nullopt, bundleId, reason, from));
  });
}
// Hands an entry out once: it is read before its row is deleted, and a second call finds nothing
// and returns null until the bundle is recorded again.
UncompletedPurchaseHistoryDao::Row UncompletedPurchaseHistoryDao::TryGetEntityByBundleIdAndRemove(
    const std::string& bundleId) {
  const Row row = TryGetEntityByBundleId(bundleId);
  if (row) RemoveByBundleId(bundleId);
  return row;
}
}  // namespace game
