#include "database/dao/InventoryDao.h"

#include "database/dao/InventoryFields.h"
#include "player/LifeService.h"
#include "player/TimeService.h"

namespace game {
using E = InventoryEntity;
const TableOf<E> E::Table{"inventory",
                          {{"id", &E::Id, GivenKey}, {"amount", &E::Amount}, {"synced", &E::Synced, AddedLater}}};
using enum InventoryType;

constexpr InventoryType Boosters[] = {TimeBooster, LightningBooster, MagnetBooster,
                                      UndoBooster, ShuffleBooster,   FreezeBooster};

// What a new player has.
void InventoryDao::TableCreated() {
  const auto add = [&](InventoryType id, int64_t amount) { InsertEntity(std::make_shared<E>(id, amount)); };
  add(InventoryType::Life, InitialLives);
  add(LastLifeUsedTime, 0);
  add(Coin, 100);
  add(Level, 1);
  add(Star, 0);
  for (const auto booster : Boosters) add(booster, 3);
  add(UnlimitedLife, 0);
  add(Data, 0);
}

int64_t InventoryDao::GetInventoryLongAmount(InventoryType id) const {
  const Row row = FindInMemory(id);
  return row ? row->Amount : 0;
}
int InventoryDao::GetInventoryAmount(InventoryType id) const {
  return int(std::clamp<int64_t>(GetInventoryLongAmount(id), INT_MIN, INT_MAX));
}
void InventoryDao::SetItemAmount(InventoryType id, int64_t amount, bool synced) {
  UpdateEntity(std::make_shared<E>(id, amount, synced));
}
void InventoryDao::UpdateUnlimitedItemAmount(InventoryType id, int64_t deltaSeconds, bool synced) {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  const int64_t end = std::max(now, GetInventoryLongAmount(id)) + deltaSeconds;
  SetItemAmount(id, end < now ? 0 : end, synced);
}

void InventoryDao::UpdateInventory(const pb::InventoryMetaData& inventory) {
  Write([&] {
    const auto read = [&](const auto& fields) {
      for (const InventoryField& field : fields) SetItemAmount(field.Type, (inventory.*field.Get)(), true);
    };
    read(CountedFields);
    read(ProgressFields);
    read(MemoryFields);
    SetItemAmount(HasSeenRescueTutorialLevel, inventory.hasseenrescuetutoriallevel(), true);
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    for (const InventoryField& field : UnlimitedFields)
      if (const int seconds = (inventory.*field.Get)(); seconds > 0) SetItemAmount(field.Type, now + seconds, true);
  });
}

bool InventoryDao::TryUpdateWithDeltaInventory(const pb::InventoryMetaData& delta) {
  bool changed = false;
  Write([&] {
    const auto set = [&](InventoryType id, int64_t amount) {
      SetItemAmount(id, amount, false);
      changed = true;
    };
    for (const InventoryField& field : CountedFields)
      if (const int64_t difference = (delta.*field.Get)()) {
        const int64_t most = field.Type == InventoryType::Life ? LifeService::MaxLifeAmount() : INT64_MAX;
        set(field.Type, std::clamp<int64_t>(GetInventoryLongAmount(field.Type) + difference, 0, most));
      }
    // Levels and stars are no differences.
    for (const InventoryField& field : ProgressFields)
      if (const int amount = (delta.*field.Get)()) set(field.Type, amount);
    for (const InventoryField& field : UnlimitedFields)
      if (const int seconds = (delta.*field.Get)()) {
        UpdateUnlimitedItemAmount(field.Type, seconds, false);
        changed = true;
      }
  });
  return changed;
}

bool InventoryDao::AreThereAnyOutOfSyncItems() {
  return SelectFirst("WHERE synced=0 LIMIT 1", {}) != nullptr;
}
}  // namespace game
