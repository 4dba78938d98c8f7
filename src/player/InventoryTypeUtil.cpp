#include "player/InventoryTypeUtil.h"

#include <algorithm>

#include "foundation/texts/FastLocalize.h"

namespace game {
using enum InventoryType;

bool InventoryTypeUtil::IsUnlimited(InventoryType type) {
  return type >= UnlimitedLife && type <= UnlimitedLightningBooster;
}
bool InventoryTypeUtil::IsInGameBooster(InventoryType type) {
  return type >= MagnetBooster && type <= FreezeBooster;
}
bool InventoryTypeUtil::IsReward(InventoryType type) {
  const auto isWithin = [type](InventoryType first, InventoryType last) { return type >= first && type <= last; };
  return isWithin(Life, Star) || isWithin(TimeBooster, FreezeBooster) || IsUnlimited(type) ||
         isWithin(DoubleKey, NoAds) || IsPackOrWildcard(type) || type == Duck || type == MergeEnergy;
}
bool InventoryTypeUtil::IsPackOrWildcard(InventoryType type) {
  switch (type) {
    case Pack2:
    case Pack3:
    case Pack4:
    case Pack6:
    case PackGold:
    case WildCard:
    case TutorialPack:
      return true;
    default:
      return false;
  }
}
std::string InventoryTypeUtil::GetBoosterName(InventoryType type) {
  static constexpr const char* terms[] = {"mega_hourglass", "mega_firework", "vacuum", "spring", "fan", "icegun"};
  const bool isBooster = type >= TimeBooster && type <= FreezeBooster;
  return FastLocalize::Get(isBooster ? terms[int(type) - int(TimeBooster)] : "booster");
}
InventoryTypeUtil::RecordNames InventoryTypeUtil::GetRecordNames(InventoryType type) {
  static constexpr std::pair<InventoryType, RecordNames> all[] = {
      {Life, {"life", "life"}},
      {Coin, {"coin", "coin"}},
      {Level, {"level", "unknown"}},
      {Star, {"star", "star"}},
      {TimeBooster, {"time", "time_booster"}},
      {LightningBooster, {"lightning", "lightning_booster"}},
      {MagnetBooster, {"magnet", "magnet_booster"}},
      {UndoBooster, {"undo", "undo_booster"}},
      {ShuffleBooster, {"shuffle", "shuffle_booster"}},
      {FreezeBooster, {"freeze", "freeze_booster"}},
      {UnlimitedLife, {"unlimited_life", "life_unlimited"}},
      {UnlimitedTimeBooster, {"unlimited_time", "time_booster_unlimited"}},
      {UnlimitedLightningBooster, {"unlimited_lightning", "lightning_booster_unlimited"}},
      {NoAds, {"UNKNOWN", "no_ads"}},
      {Pack2, {"pack_2", "pack_2"}},
      {Pack3, {"pack_3", "pack_3"}},
      {Pack4, {"pack_4", "pack_4"}},
      {Pack6, {"pack_6", "pack_6"}},
      {PackGold, {"pack_gold", "pack_gold"}},
      {WildCard, {"wild_card", "wild_card"}},
      {TutorialPack, {"pack_4_tutorial", "pack_4_tutorial"}},
      {MergeEnergy, {"merge_energy", "merge_energy"}},
  };
  const auto* found = std::ranges::find(all, type, &std::pair<InventoryType, RecordNames>::first);
  return found == std::end(all) ? RecordNames{"UNKNOWN", "unknown"} : found->second;
}
}  // namespace game
