#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
struct PurchaseHistoryEntity {
  std::optional<int> Id{};
  std::string BundleId{};                                       // the store's name of the product
  int BundleValue = 0;                                          // its usual price in whole units; 0 where nobody knows
  std::optional<std::string> Currency{}, Price{}, Timestamp{};  // as the store says; seconds
  std::optional<int> IsRetry{};                                 // 1: it was paid in an earlier session
  static const TableOf<PurchaseHistoryEntity> Table;
};
// What the player has bought lately.
class PurchaseHistoryDao final : public InUserData<PurchaseHistoryDao, AutoIncrementDao<PurchaseHistoryEntity>> {
 public:
  // A full table forgets its oldest rows first.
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
// Purchases that were begun, so that one which ends in a later session can still say where it came from.
class UncompletedPurchaseHistoryDao final
    : public InUserData<UncompletedPurchaseHistoryDao, AutoIncrementDao<UncompletedPurchaseHistoryEntity>> {
 public:
  // The last one of each product counts. The reason is the one that analytics tell: "TimeEGO-2".
  void Record(const std::string& bundleId, const std::string& from, const std::string& reason);
  void RemoveByBundleId(const std::string& bundleId) { Delete("bundleId=?", {bundleId}); }
  Row TryGetEntityByBundleId(const std::string& bundleId) { return SelectFirst("WHERE bundleId=?", {bundleId}); }
  Row TryGetEntityByBundleIdAndRemove(const std::string& bundleId);
};
}  // namespace game
