#include "analytics/InventoryRecords.h"

#include "analytics/GameAnalytics.h"

namespace game {
using enum InventoryType;

std::string_view GetInventoryItemName(InventoryType type) {
  switch (type) {
    case Life:
      return "life";
    case Coin:
      return "coin";
    case Star:
      return "star";
    case TimeBooster:
      return "time_booster";
    case LightningBooster:
      return "lightning_booster";
    case MagnetBooster:
      return "magnet_booster";
    case UndoBooster:
      return "undo_booster";
    case ShuffleBooster:
      return "shuffle_booster";
    case FreezeBooster:
      return "freeze_booster";
    case UnlimitedLife:
      return "life_unlimited";
    case UnlimitedTimeBooster:
      return "time_booster_unlimited";
    case UnlimitedLightningBooster:
      return "lightning_booster_unlimited";
    case NoAds:
      return "no_ads";
    case Pack2:
      return "pack_2";
    case Pack3:
      return "pack_3";
    case Pack4:
      return "pack_4";
    case Pack6:
      return "pack_6";
    case PackGold:
      return "pack_gold";
    case WildCard:
      return "wild_card";
    case TutorialPack:
      return "pack_4_tutorial";
    case MergeEnergy:
      return "merge_energy";
    default:
      return "unknown";
  }
}

std::vector<Payload> RewardsForAnalytics(std::span<const RewardData> rewards) {
  std::vector<Payload> all;
  for (const auto& [type, amount] : rewards)
    all.push_back(Payload().Add("reward_type", GetInventoryItemName(type)).Add("reward_amount", amount));
  return all;
}
Payload RewardClaimData(std::span<const RewardData> rewards) {
  return JsonBaseWithLevelInfoData().Add("rewards", RewardsForAnalytics(rewards));
}
}  // namespace game
