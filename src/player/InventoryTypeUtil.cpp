#include "player/InventoryTypeUtil.h"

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
}  // namespace game
