#include "player/RewardData.h"

#include <fmt/format.h>

namespace game {
using enum InventoryType;

std::string_view RewardData::GetRewardName() const {
  switch (RewardType) {
    case Life:
      return "life";
    case Coin:
      return "coin";
    case Level:
      return "level";
    case Star:
      return "star";
    case TimeBooster:
      return "time";
    case LightningBooster:
      return "lightning";
    case MagnetBooster:
      return "magnet";
    case UndoBooster:
      return "undo";
    case ShuffleBooster:
      return "shuffle";
    case FreezeBooster:
      return "freeze";
    case UnlimitedLife:
      return "unlimited_life";
    case UnlimitedTimeBooster:
      return "unlimited_time";
    case UnlimitedLightningBooster:
      return "unlimited_lightning";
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
      return "UNKNOWN";
  }
}
std::string RewardData::ToString() const {
  return fmt::format("{} x {}", int(RewardType), Amount);
}
std::string StepRewardData::ToString() const {
  std::string rewards;
  for (const RewardData& reward : Rewards) rewards += (rewards.empty() ? "" : " & ") + reward.ToString();
  return fmt::format("Target: {} | Rewards: {}", Target, rewards);
}
}  // namespace game
