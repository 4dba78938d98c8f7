#include "database/dao/InventoryDao.h"

#include <inventoryMetaData.pb.h>

#include "player/LifeService.h"
#include "player/TimeService.h"
#include "protocol/Messages.h"

namespace game {
using E = InventoryEntity;
const TableOf<E> E::Table{"inventory",
                          {{"id", &E::Id, GivenKey}, {"amount", &E::Amount}, {"synced", &E::Synced, AddedLater}}};
using enum InventoryType;

namespace {
constexpr InventoryType Boosters[] = {TimeBooster, LightningBooster, MagnetBooster,
                                      UndoBooster, ShuffleBooster,   FreezeBooster};

// In the order of the list above.
std::array<int, std::size(Boosters)> BoosterAmounts(const pb::InventoryMetaData& inventory) {
  return {inventory.prelevel1(), inventory.prelevel2(), inventory.booster1(),
          inventory.booster2(),  inventory.booster3(),  inventory.booster4()};
}
// Seconds.
std::array<std::pair<InventoryType, int>, 3> UnlimitedTimes(const pb::InventoryMetaData& inventory) {
  return {{{UnlimitedTimeBooster, inventory.unlimitedprelevel1()},
           {UnlimitedLightningBooster, inventory.unlimitedprelevel2()},
           {UnlimitedLife, inventory.unlimitedlife()}}};
}
}  // namespace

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
    const auto set = [&](InventoryType id, int64_t amount) { SetItemAmount(id, amount, true); };
    set(InventoryType::Life, inventory.life());
    set(LastLifeUsedTime, inventory.lastlifeusedtime());
    set(Coin, inventory.coins());
    set(Level, inventory.level());
    set(Star, inventory.stars());
    set(Data, inventory.data());
    const auto boosters = BoosterAmounts(inventory);
    for (size_t i = 0; i < boosters.size(); ++i) set(Boosters[i], boosters[i]);
    set(LastChestClaimLevel, inventory.lastchestclaimlevel());
    set(LastSeenPackId, inventory.lastseenpackid());
    set(LastPackSeenLevel, inventory.lastpackseenlevel());
    set(LastCompletedRescueLevel, inventory.lastcompletedrescuelevel());
    set(HasSeenRescueTutorialLevel, inventory.hasseenrescuetutoriallevel());
    for (const auto& [id, seconds] : UnlimitedTimes(inventory))
      if (seconds > 0) set(id, TimeService::Instance().CurrentTimeInSeconds() + seconds);
  });
}

bool InventoryDao::TryUpdateWithDeltaInventory(const pb::InventoryMetaData& delta) {
  bool changed = false;
  Write([&] {
    const auto set = [&](InventoryType id, int64_t amount) {
      SetItemAmount(id, amount, false);
      changed = true;
    };
    const auto add = [&](InventoryType id, int64_t amount, int64_t most = INT64_MAX) {
      if (amount) set(id, std::clamp<int64_t>(GetInventoryLongAmount(id) + amount, 0, most));
    };
    add(InventoryType::Life, delta.life(), LifeService::MaxLifeAmount());
    add(Coin, delta.coins());
    // Levels and stars are no differences.
    if (delta.level()) set(Level, delta.level());
    if (delta.stars()) set(Star, delta.stars());
    const auto boosters = BoosterAmounts(delta);
    for (size_t i = 0; i < boosters.size(); ++i) add(Boosters[i], boosters[i]);
    for (const auto& [id, seconds] : UnlimitedTimes(delta))
      if (seconds) {
        UpdateUnlimitedItemAmount(id, seconds, false);
        changed = true;
      }
  });
  return changed;
}

bool InventoryDao::AreThereAnyOutOfSyncItems() {
  return SelectFirst("WHERE synced=0 LIMIT 1", {}) != nullptr;
}
}  // namespace game
