#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
struct PurchaseHistoryEntity {
  std::optional<int> Id{};
  std::string BundleId{};                                       // the store's name of the product
  int BundleValue = 0;                                          // its usual price in whole units; 0 if unknown
  std::optional<std::string> Currency{}, Price{}, Timestamp{};  // as the store says; seconds
  std::optional<int> IsRetry{};                                 // 1: it was paid in an earlier session
  static const TableOf<PurchaseHistoryEntity> Table;
};
// What the player has bought lately.
class PurchaseHistoryDao final : public InUserData<PurchaseHistoryDao, AutoIncrementDao<PurchaseHistoryEntity>> {
 public:
  // Deletes the oldest rows when the table is full.
  void Record(PurchaseHistoryEntity purchase);
  int GetTotalBundleValue();
};

struct UncompletedPurchaseHistoryEntity {
  std::optional<int> Id{};
  std::string BundleId{};
  std::string Reason{};  // why the offer was shown
  std::string From{};    // where in the game it was
  static const TableOf<UncompletedPurchaseHistoryEntity> Table;
};
// Purchases that were begun. If one ends in a later session, this table still tells where it came from.
class UncompletedPurchaseHistoryDao final
    : public InUserData<UncompletedPurchaseHistoryDao, AutoIncrementDao<UncompletedPurchaseHistoryEntity>> {
 public:
  // Replaces the last record of the product. The reason is the one in analytics, such as "TimeEGO-2".
  void Record(const std::string& bundleId, const std::string& from, const std::string& reason);
  void RemoveByBundleId(const std::string& bundleId) { Delete("bundleId=?", {bundleId}); }
  Row TryGetEntityByBundleId(const std::string& bundleId) { return SelectFirst("WHERE bundleId=?", {bundleId}); }
  Row TryGetEntityByBundleIdAndRemove(const std::string& bundleId);
};
}  // namespace game
