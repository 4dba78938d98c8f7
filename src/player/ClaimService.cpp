#include "player/ClaimService.h"

#include <algorithm>

#include "analytics/InventoryRecords.h"
#include "database/dao/InventoryDao.h"
#include "foundation/logging/LogManager.h"
#include "player/CardPacks.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "player/InventoryTypeUtil.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/TimeService.h"

namespace game {
using enum InventoryType;

// Whoever misses a reward can be told when it came.
static void LogClaim(const ClaimReason& reason, std::span<const RewardData> rewards) {
  std::string text;
  for (const RewardData& reward : rewards) text += (text.empty() ? "" : " & ") + reward.ToString();
  LogManager::LogInfo(LogTag::Inventory, "Claimed {} {}: {}", reason.ClaimReasonType, reason.ClaimedRankOrStep, text);
}

void ClaimService::ClaimRewards(std::span<const RewardData> rewards, const std::function<void()>& mark,
                                const ClaimRules& rules) {
  InventoryDao::Instance().Write([&] {
    const int marks = InventoryDao::Instance().GetInventoryAmount(Data);
    mark();
    for (const RewardData& reward : rewards)
      if (!reward.IsNothing()) Grant(reward, rules);
    CardPacks::Instance().Open(rewards, rules.Reason);
    if (rules.IsGivenOnce)
      InventorySync::NoteGiven(rewards, InventoryDao::Instance().GetInventoryAmount(Data) & ~marks);
  });
  if (rules.Reason && !rewards.empty()) LogClaim(*rules.Reason, rewards);
  if (rules.Sync) InventoryService::Instance().SendInventoryToBackend();
}

int ClaimService::TakeGain(const std::string& claimReasonType, const RewardData& reward) {
  const auto gain = _gains[claimReasonType].extract(reward.RewardType);
  return gain ? std::min(gain.mapped(), reward.Amount) : reward.Amount;
}

void ClaimService::Grant(const RewardData& reward, const ClaimRules& rules) {
  if (InventoryTypeUtil::IsPackOrWildcard(reward.RewardType)) return;
  const JsonInventory before;
  Take(reward, rules);
  if (rules.Reason) GameAnalytics::SendInventoryChangedData(*rules.Reason, reward.RewardType, reward.Amount, before);
}
void ClaimService::Take(const RewardData& reward, const ClaimRules& rules) {
  switch (reward.RewardType) {
    case DoubleKey:
    case SpaceTripBall:
      if (!rules.PlaceHolderInventoryClaimAction) break;
      rules.PlaceHolderInventoryClaimAction(reward);
      if (rules.IsSeenArriving)
        DelayedRewardService::Instance().IncreaseDelayedReward(reward.RewardType, reward.Amount);
      break;
    case NoAds:
      InventoryUserTypeHelper::Instance().SetNoAdsPurchased(true);
      break;
    case MergeEnergy:
      TakeEnergy(reward.Amount, rules);
      break;
    default:
      AddToInventory(reward, rules);
  }
}

void ClaimService::TakeEnergy(int amount, const ClaimRules& rules) const {
  if (!_energyTaker) return;
  const ClaimReason reason = rules.Reason.value_or(ClaimReason());
  const std::string& type = reason.ClaimReasonType;
  using enum EnergyClaimSource;
  const bool isFromBoard = type == "MergeEventRewardedItem" || type == "MergeEventRewardedItemForce";
  _energyTaker(amount, isFromBoard ? RewardedItem : type == "SupportGiftClaim" ? Total : Event, reason);
  if (rules.IsSeenArriving) DelayedRewardService::Instance().IncreaseDelayedReward(MergeEnergy, amount);
}

void ClaimService::AddToInventory(const RewardData& reward, const ClaimRules& rules) {
  auto& inventory = InventoryService::Instance();
  const InventoryType type = reward.RewardType == GrandCoin ? Coin : reward.RewardType;
  const auto owned = [&] {
    const int64_t amount = inventory.GetItemLongAmount(type);
    return InventoryTypeUtil::IsUnlimited(type) ? std::max(amount, TimeService::Instance().CurrentTimeInSeconds())
                                                : amount;
  };
  const int64_t before = owned();
  inventory.AddItemAmount(type, reward.Amount, {.Forced = rules.Forced, .Sync = false});
  // Not what the reward says, since there may have been less room: three hearts for a player with four make one life.
  const int64_t gain = owned() - before;
  if (rules.Reason) _gains[rules.Reason->ClaimReasonType][reward.RewardType] += int(std::max<int64_t>(gain, 0));
  if (rules.IsSeenArriving && gain > 0) DelayedRewardService::Instance().IncreaseDelayedReward(type, int(gain));
}
}  // namespace game
