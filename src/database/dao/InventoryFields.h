#pragma once
#include <inventoryMetaData.pb.h>

#include "player/InventoryType.h"
#include "protocol/Messages.h"

namespace game {
// Which field of the server's message carries which item.
struct InventoryField {
  InventoryType Type;
  int (pb::InventoryMetaData::*Get)() const;
  void (pb::InventoryMetaData::*Set)(int);
};
#define FIELD(type, name) {InventoryType::type, &pb::InventoryMetaData::name, &pb::InventoryMetaData::set_##name}
// For these items the server can send differences, to grant or take some.
inline constexpr InventoryField CountedFields[] = {FIELD(Coin, coins),
                                                   FIELD(Life, life),
                                                   FIELD(TimeBooster, prelevel1),
                                                   FIELD(LightningBooster, prelevel2),
                                                   FIELD(MagnetBooster, booster1),
                                                   FIELD(UndoBooster, booster2),
                                                   FIELD(ShuffleBooster, booster3),
                                                   FIELD(FreezeBooster, booster4)};
inline constexpr InventoryField ProgressFields[] = {FIELD(Level, level), FIELD(Star, stars)};
// These fields count only in a whole inventory, not in differences.
inline constexpr InventoryField MemoryFields[] = {
    FIELD(LastLifeUsedTime, lastlifeusedtime),       FIELD(Data, data),
    FIELD(LastChestClaimLevel, lastchestclaimlevel), FIELD(LastSeenPackId, lastseenpackid),
    FIELD(LastPackSeenLevel, lastpackseenlevel),     FIELD(LastCompletedRescueLevel, lastcompletedrescuelevel)};
// Free times: the message holds the seconds that are left.
inline constexpr InventoryField UnlimitedFields[] = {FIELD(UnlimitedTimeBooster, unlimitedprelevel1),
                                                     FIELD(UnlimitedLightningBooster, unlimitedprelevel2),
                                                     FIELD(UnlimitedLife, unlimitedlife)};
#undef FIELD
}  // namespace game
