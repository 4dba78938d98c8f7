/*
 * Keeps the player's amounts and merges them with two kinds of server message. UpdateInventory
 * takes a whole inventory and needs the amounts that the server was told, in the form that
 * GetAllAmounts returns; TryUpdateWithDeltaInventory takes differences. Both go through the field
 * tables of InventoryFields.h, so an item's table decides how it is merged. Each changed amount is
 * stored with a synced flag, which AreThereAnyOutOfSyncItems looks for later.
 */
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

// The upper bound when amounts are added up. Only lives have a real one, so for other items the
// clamp just keeps the amount from falling below 0.
static int64_t MostOf(InventoryType id) {
  return id == InventoryType::Life ? LifeService::MaxLifeAmount() : INT64_MAX;
}

// What a new player has.
void InventoryDao::TableCreated() {
  // Synced keeps its default, false, so a new player's amounts count as not yet told to the
  // server.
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
  // Time is added to the later of now and the stored end, so a free time that ran out long ago
  // starts afresh. With now 1000 and end 1300, -200 seconds give 1100, while -400 give 900, which
  // has passed and is stored as 0.
  const int64_t end = std::max(now, GetInventoryLongAmount(id)) + deltaSeconds;
  SetItemAmount(id, end < now ? 0 : end, synced);
}

InventoryDao::Amounts InventoryDao::GetAllAmounts() {
  Amounts amounts;
  for (const Row& row : GetAllEntries()) amounts[row->Id] = row->Amount;
  return amounts;
}
bool InventoryDao::UpdateInventory(const pb::InventoryMetaData& inventory, const Amounts& told) {
  bool isNews = false;
  Write([&] {
    const auto before = [&](InventoryType id) { return told.contains(id) ? told.at(id) : 0; };
    const auto set = [&](InventoryType id, int64_t known, int64_t amount) {
      SetItemAmount(id, amount, amount == known);
      isNews |= amount != known;
    };
    for (const InventoryField& field : CountedFields) {
      // If 100 coins were told, 130 are here now and the server answers 90, the 30 won since then
      // make it 120, stored as not synced. Without a change since then the server's number is
      // taken as it is, even above the limit for lives.
      const int64_t known = (inventory.*field.Get)(), since = GetInventoryLongAmount(field.Type) - before(field.Type);
      set(field.Type, known, since == 0 ? known : std::clamp<int64_t>(known + since, 0, MostOf(field.Type)));
    }
    // These are not added up. Our amount stays if the server answers with the one that it was told, and otherwise gives
    // way.
    const auto replace = [&](InventoryType id, int64_t known) {
      set(id, known, known == before(id) ? GetInventoryLongAmount(id) : known);
    };
    // If level 7 was told and the player has reached 8, an answer of 7 leaves 8, not synced, and
    // an answer of 9 brings 9.
    for (const InventoryField& field : ProgressFields) replace(field.Type, (inventory.*field.Get)());
    for (const InventoryField& field : MemoryFields) replace(field.Type, (inventory.*field.Get)());
    replace(HasSeenRescueTutorialLevel, inventory.hasseenrescuetutoriallevel());
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    for (const InventoryField& field : UnlimitedFields) {
      // Only time still ahead counts as won. With now 1000, a told end of 1300 and an end of 1600
      // here, 300 seconds are new; if the server says 200 are left, the end becomes 1500.
      const int64_t since = GetInventoryLongAmount(field.Type) - std::max(before(field.Type), now);
      const int seconds = (inventory.*field.Get)();
      if (seconds > 0) set(field.Type, now + seconds, now + seconds + std::max<int64_t>(since, 0));
      // Noted apart from `set`, which is not called when the server sends no seconds. The row then
      // stays as it is.
      isNews |= since > 0;
    }
  });
  return isNews;
}

// A field of 0 means that the message says nothing about the item, so a level cannot be set to 0
// this way. The result is true for any other number, even if the clamp leaves the amount as it
// was, such as a life granted when lives are full.
bool InventoryDao::TryUpdateWithDeltaInventory(const pb::InventoryMetaData& delta) {
  bool changed = false;
  Write([&] {
    const auto set = [&](InventoryType id, int64_t amount) {
      SetItemAmount(id, amount, false);
      changed = true;
    };
    for (const InventoryField& field : CountedFields)
      if (const int64_t difference = (delta.*field.Get)()) {
        set(field.Type, std::clamp<int64_t>(GetInventoryLongAmount(field.Type) + difference, 0, MostOf(field.Type)));
      }
    // For levels and stars the message holds the new amount, not a difference.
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
