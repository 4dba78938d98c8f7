#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"
#include "player/InventoryType.h"

namespace card::protobuf::messages {
class InventoryMetaData;
}

namespace game {
struct InventoryEntity {
  InventoryType Id{};
  int64_t Amount = 0;   // for a free time, the server's second at which it ends
  bool Synced = false;  // true if the last full sync has brought this amount
  static const TableOf<InventoryEntity> Table;
};

// What the player owns. All amounts stay in memory, since views ask for them in every frame.
class InventoryDao final : public InUserData<InventoryDao, DefaultCachedDao<InventoryEntity>> {
 public:
  static constexpr int InitialLives = 5;

  // 0 for what the player never had. GetInventoryAmount keeps the amount within the range of an int.
  int GetInventoryAmount(InventoryType id) const;
  int64_t GetInventoryLongAmount(InventoryType id) const;
  void SetItemAmount(InventoryType id, int64_t amount, bool synced);
  // Adds seconds to a free time that still runs, or begins one now. A negative number shortens it or ends it.
  void UpdateUnlimitedItemAmount(InventoryType id, int64_t deltaSeconds, bool synced);

  using Amounts = std::map<InventoryType, int64_t>;
  Amounts GetAllAmounts();
  // The server's whole inventory takes the place of the one that it was `told`. What the player has won or spent since
  // then is added to it. True if there is anything like that, which the server has yet to hear.
  bool UpdateInventory(const card::protobuf::messages::InventoryMetaData& inventory, const Amounts& told);
  // Adds what the server grants, or takes away. True if that changes anything: the server then wants to hear the
  // result.
  bool TryUpdateWithDeltaInventory(const card::protobuf::messages::InventoryMetaData& delta);
  bool AreThereAnyOutOfSyncItems();

 private:
  void TableCreated() override;
  void Opened() override { GetAllEntries(); }
};
}  // namespace game
