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
  int64_t Amount = 0;   // or the server's second at which something unlimited ends
  bool Synced = false;  // false after every change that the server has not told
  static const TableOf<InventoryEntity> Table;
};

// What the player owns. All amounts stay in memory, since views ask for them in every frame.
class InventoryDao final : public InUserData<InventoryDao, DefaultCachedDao<InventoryEntity>> {
 public:
  static constexpr int InitialLives = 5;

  // 0 for what the player never had. The first one ends at the greatest number of 32 bits.
  int GetInventoryAmount(InventoryType id) const;
  int64_t GetInventoryLongAmount(InventoryType id) const;
  void SetItemAmount(InventoryType id, int64_t amount, bool synced);
  // Goes on from now, or from the end where that is still to come. Less time than has passed ends it.
  void UpdateUnlimitedItemAmount(InventoryType id, int64_t deltaSeconds, bool synced);

  using Amounts = std::map<InventoryType, int64_t>;
  Amounts GetAllAmounts();
  // The server's whole inventory takes the place of the one that it was `told`. What the player has won or spent since
  // then is news to it, and stays. True where there is such a thing.
  bool UpdateInventory(const card::protobuf::messages::InventoryMetaData& inventory, const Amounts& told);
  // What the server grants or takes. False where it changes nothing; otherwise the server wants to hear the result.
  bool TryUpdateWithDeltaInventory(const card::protobuf::messages::InventoryMetaData& delta);
  bool AreThereAnyOutOfSyncItems();

 private:
  void TableCreated() override;
  void Opened() override { GetAllEntries(); }
};
}  // namespace game
