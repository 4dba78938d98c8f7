/*
 * Takes snapshots of what the player owns and writes them, with rewards and reasons, into events.
 * A JsonInventory made before a change is handed to SendInventoryChangedData, which makes a second
 * one itself and sends both. One table of keys decides which items are read and in which order
 * they are written.
 */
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

namespace {
// A value-initialized enumerator, that is 0, which serves only as a key of the map.
constexpr InventoryType InboxLives{};  // they are no items yet
constexpr std::pair<std::string_view, InventoryType> InventoryKeys[] = {
    {"coin", Coin},
    {"lives", Life},
    {"star", Star},
    {"inbox_lives", InboxLives},
    {"unlimited_lives_sec", UnlimitedLife},
    {"unlimited_time_booster_sec", UnlimitedTimeBooster},
    {"unlimited_lightning_booster_sec", UnlimitedLightningBooster},
    {"time_booster", TimeBooster},
    {"lightning_booster", LightningBooster},
    {"magnet_booster", MagnetBooster},
    {"undo_booster", UndoBooster},
    {"shuffle_booster", ShuffleBooster},
    {"freeze_booster", FreezeBooster},
    {"double_keys_sec", DoubleKey}};
}  // namespace

// The order of the steps matters, because the loop fills an entry for each key of the table and
// the lines after it overwrite two of them.
JsonInventory::JsonInventory() {
  const auto& inventory = InventoryService::Instance();
  // Unlimited items are stored as remaining time, the others as an amount.
  for (const auto& [key, type] : InventoryKeys)
    _amounts[type] = InventoryTypeUtil::IsUnlimited(type) ? inventory.GetItemData(type).GetRemainingTime()
                                                          : inventory.GetItemAmount(type);
  _amounts[InboxLives] = InboxService::Instance().GetCount();
  // A source reports a negative time once it is over, which is recorded as 0. If no source is
  // listed, the value from the loop stays.
  for (const auto& source : Listed<DoubleKeysSource>::All())
    _amounts[DoubleKey] = std::max<int64_t>(source.RemainingTime(), 0);
}
Payload JsonInventory::Serialize() const {
  Payload inventory;
  for (const auto& [key, type] : InventoryKeys) inventory.Add(key, AmountOf(type));
  return inventory;
}
// An item that is not in the map counts as 0, so an inventory made from a few given items still
// serializes with all keys.
int64_t JsonInventory::AmountOf(InventoryType type) const {
  const auto found = _amounts.find(type);
  return found == _amounts.end() ? 0 : found->second;
}

void GameAnalytics::SendInventoryChangedData(const ClaimReason& reason, InventoryType type, int64_t change,
                                             const JsonInventory& before) {
  // Read at this moment, so the caller must have changed the inventory already. If 100 of 500
  // coins were spent, `before` holds 500, this holds 400 and `change` is -100.
  const JsonInventory after;
  Payload eventInfo;
  // Only events that are being played and have something to add take part. With none of them,
  // "event_info" is an empty object.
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
  // A change of 0 is still recorded by the event above, but is no movement for the economy event.
  if (change == 0) return;
  HelvixAnalyticsService::Instance().SendGameEconomyEvent(
      {reason.ClaimReasonType, std::string(GetInventoryItemName(type)), change, before.Coins(), after.Coins()});
}
void GameAnalytics::SendBoosterUse(InventoryType booster, const JsonInventory& before) {
  constexpr const char* reasons[] = {"TimeBoosterUse", "LightningBoosterUse", "MagnetBoosterUse",
                                     "UndoBoosterUse", "ShuffleBoosterUse",   "FreezeBoosterUse"};
  // The distance from TimeBooster picks the reason, so the enumerators of these six boosters must
  // follow each other in the order of the names. Other types must not be passed, as they would
  // index outside the array.
  SendInventoryChangedData({reasons[int(booster) - int(TimeBooster)]}, booster, -1, before);
}
void GameAnalytics::SendChestClaimData(const std::string& name, std::span<const RewardData> rewards) {
  Send({.Name = name, .Data = RewardClaimData(rewards)});
}
}  // namespace game
