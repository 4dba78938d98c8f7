#include "analytics/InventoryRecords.h"

#include "analytics/GameAnalytics.h"
#include "analytics/RecordSources.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/InventoryTypeUtil.h"
#include "player/RewardUtils.h"
#include "publisher/HelvixAnalyticsService.h"

namespace game {
using enum InventoryType;

std::string_view GetInventoryItemName(InventoryType type) {
  return InventoryTypeUtil::GetRecordNames(type).AsItem;
}

std::vector<Payload> RewardsForAnalytics(std::span<const RewardData> rewards) {
  std::vector<Payload> all;
  for (const auto& [type, amount] : rewards)
    all.push_back(Payload().Add("reward_type", GetInventoryItemName(type)).Add("reward_amount", amount));
  return all;
}
std::vector<Payload> RewardsByNumber(std::span<const RewardData> rewards) {
  std::vector<Payload> all;
  for (const RewardData& reward : rewards) all.push_back(Payload::FromText(RewardUtils::ToJson(reward)));
  return all;
}
Payload RewardClaimData(std::span<const RewardData> rewards) {
  return JsonBaseWithLevelInfoData().Add("rewards", RewardsForAnalytics(rewards));
}

JsonInventory::JsonInventory() {
  const auto& inventory = InventoryService::Instance();
  const auto freeTime = [&](InventoryType type) { return inventory.GetItemData(type).GetRemainingTime(); };
  int64_t doubleKeys = 0;
  for (const auto& source : Listed<DoubleKeysSource>::All()) doubleKeys = std::max<int64_t>(source.RemainingTime(), 0);
  _amounts = {inventory.GetItemAmount(Coin),
              inventory.GetItemAmount(Life),
              inventory.GetItemAmount(Star),
              InboxService::Instance().GetCount(),
              freeTime(UnlimitedLife),
              freeTime(UnlimitedTimeBooster),
              freeTime(UnlimitedLightningBooster),
              inventory.GetItemAmount(TimeBooster),
              inventory.GetItemAmount(LightningBooster),
              inventory.GetItemAmount(MagnetBooster),
              inventory.GetItemAmount(UndoBooster),
              inventory.GetItemAmount(ShuffleBooster),
              inventory.GetItemAmount(FreezeBooster),
              doubleKeys};
}
Payload JsonInventory::Serialize() const {
  static constexpr std::array<std::string_view, Count> keys{"coin",
                                                            "lives",
                                                            "star",
                                                            "inbox_lives",
                                                            "unlimited_lives_sec",
                                                            "unlimited_time_booster_sec",
                                                            "unlimited_lightning_booster_sec",
                                                            "time_booster",
                                                            "lightning_booster",
                                                            "magnet_booster",
                                                            "undo_booster",
                                                            "shuffle_booster",
                                                            "freeze_booster",
                                                            "double_keys_sec"};
  Payload inventory;
  for (size_t i = 0; i < Count; ++i) inventory.Add(keys[i], _amounts[i]);
  return inventory;
}

void GameAnalytics::SendInventoryChangedData(const ClaimReason& reason, InventoryType type, int64_t change,
                                             const JsonInventory& before) {
  const JsonInventory after;
  Payload eventInfo;
  for (const ActiveEventSource& event : Listed<ActiveEventSource>::All())
    if (event.AddToInventoryChange && event.EventId()) event.AddToInventoryChange(eventInfo);
  Send({.Name = "InventoryChanged",
        .Text1 = reason.ClaimReasonType,
        .Text2 = GetInventoryItemName(type),
        .Text3 = change,
        .Data = JsonBaseData()
                    .Add("claimed_rank_or_step", reason.ClaimedRankOrStep)
                    .Add("level_info", GetLoadedLevelInfo())
                    .Add("inventory", after.Serialize())
                    .Add("previous_inventory", before.Serialize())
                    .Add("event_info", eventInfo)});
  if (change == 0) return;
  HelvixAnalyticsService::Instance().SendGameEconomyEvent(
      {reason.ClaimReasonType, std::string(GetInventoryItemName(type)), change, before.Coins(), after.Coins()});
}
void GameAnalytics::SendBoosterUse(InventoryType booster, const JsonInventory& before) {
  constexpr const char* reasons[] = {"TimeBoosterUse", "LightningBoosterUse", "MagnetBoosterUse",
                                     "UndoBoosterUse", "ShuffleBoosterUse",   "FreezeBoosterUse"};
  SendInventoryChangedData({reasons[int(booster) - int(TimeBooster)]}, booster, -1, before);
}
}  // namespace game
