/*
 * Sends the analytics events of the merge event. MergeEventInfoData collects the common payload, a
 * sender adds the block that is its own, and SendMerge puts the stage, event id and setup type
 * beside it. All of this is read from MergeEventService during the call, so send before changing
 * any state that the report should still show.
 */
#include "modes/merge/MergeAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "modes/merge/MergeEventService.h"

namespace game {
namespace {
MergeEventService& Merge() {
  return MergeEventService::Instance();
}
// Also works without a current event or record: the variant is then a default one and the board
// text is empty.
Payload MergeEventInfoData() {
  const auto count = [](EnergyClaimSource source) { return Merge().GetEnergyClaimCount(source); };
  const auto* event = Merge().CurrentEventData();
  const auto record = Merge().CurrentMeta();
  return (event ? event->Variant() : FeatureVariantData())
      .AddFeatureDataToJson(JsonBaseWithLevelInfoData())
      .Add("merge_info",
           Payload()
               .Add("energy_info",
                    Payload()
                        .Add("total_collected_energy_count", count(EnergyClaimSource::Total))
                        .Add("total_collected_energy_count_from_rewarded_item", count(EnergyClaimSource::RewardedItem))
                        .Add("total_collected_energy_count_from_event", count(EnergyClaimSource::Event))
                        .Add("total_collected_energy_count_from_level", count(EnergyClaimSource::Level))
                        .Add("current_energy_count", Merge().EnergyCount()))
               .Add("board_info", record ? record->BoardData : ""));
}
void SendMerge(const char* name, Payload data) {
  const auto* event = Merge().CurrentEventData();
  GameAnalytics::Send({.Name = name,
                       .Value = Merge().CurrentStage(),
                       .Text1 = Merge().CurrentEventId(),
                       .Text2 = event ? event->SetupType() : "",
                       .Data = std::move(data)});
}
// The id is reported in two parts: 203 goes out as set 2 and item 3. The last field is looked up
// for that tree alone.
Payload RewardedItemInfo(int itemId, const std::string& reason) {
  const int tree = MergeEventUtils::GetTreeId(itemId);
  return Payload()
      .Add("rewarded_item_set_id", tree)
      .Add("rewarded_item_id", MergeEventUtils::GetItemLevel(itemId))
      .Add("trigger_reason", reason)
      .Add("max_item_id_from_tree", Merge().GetLastSeenItemIndex(tree));
}
}  // namespace

void GameAnalytics::SendMergeStartEvt() {
  SendMerge("MergeEventStart", MergeEventInfoData());
}
void GameAnalytics::SendMergeEnergyClaimEvt(const ClaimReason& reason, int energy) {
  // An empty type stands for an unknown reason. A rank or step would mean nothing then, so both
  // fields get nullopt, while the amount is still reported.
  const bool isKnown = !reason.ClaimReasonType.empty();
  SendMerge("MergeEnergyClaim",
            MergeEventInfoData().Add(
                "energy_claim_info",
                Payload()
                    .Add("claimed_from", isKnown ? std::optional(reason.ClaimReasonType) : std::nullopt)
                    .Add("claimed_rank_or_step", isKnown ? std::optional(reason.ClaimedRankOrStep) : std::nullopt)
                    .Add("claimed_energy_amount", energy)));
}
void GameAnalytics::SendMergeStageClaimEvt() {
  SendMerge("MergeStageClaim", MergeEventInfoData());
}
void GameAnalytics::SendMergeRewardedItemClaimEvt(int itemId, const std::string& reason) {
  SendMerge("MergeRewardedItemClaim", MergeEventInfoData().Add("rewarded_item_info", RewardedItemInfo(itemId, reason)));
}
void GameAnalytics::SendMergeForceClaimEvt(const std::vector<int>& itemIds) {
  constexpr int energyTree = 3;  // its items are not reported
  std::vector<Payload> items;
  // Of 203, 301 and 205, only 203 and 205 are reported. The event is sent even if nothing is left
  // in the list.
  for (const int itemId : itemIds)
    if (MergeEventUtils::GetTreeId(itemId) != energyTree)
      items.push_back(RewardedItemInfo(itemId, "MergeEventRewardedItemForce"));
  SendMerge("MergeForceClaim", MergeEventInfoData().Add("rewarded_items_info", items));
}
void GameAnalytics::SendMergeResultEvt(bool isCompleted, bool isOnLastChance) {
  // An event that was not completed gives "-1", whatever isOnLastChance says. A completed one
  // gives "1" on the last chance and "0" otherwise.
  SendMerge("MergeEventResult", MergeEventInfoData().Add("finish_state", !isCompleted     ? "-1"
                                                                         : isOnLastChance ? "1"
                                                                                          : "0"));
}
void GameAnalytics::SendMergeItemScatterEvt(int itemId) {
  // Each number is the item's id with its box as the last digit, the form that the server's tables
  // use: 203 in a half-open box becomes 2031.
  std::vector<int> thrown;
  // Needs a current event, because the thrown items are looked up in its data.
  for (const auto& item : Merge().CurrentEventData()->ThrownBy(itemId))
    thrown.push_back(item.ItemId * 10 + int(item.Box));
  SendMerge(
      "MergeItemScatter",
      MergeEventInfoData().Add("scatter_info", Payload().Add("created_item", itemId).Add("scatter_items", thrown)));
}
void GameAnalytics::SendMergeDialogOpenEvt(const std::string& triggerReason) {
  SendMerge("MergeDialogOpen", MergeEventInfoData().Add("trigger_reason", triggerReason));
}
void GameAnalytics::SendMergeDialogClosedEvt() {
  SendMerge("MergeDialogClosed", MergeEventInfoData());
}
void GameAnalytics::SendMergeItemInfoDialogOpenEvt(int itemId) {
  // As in RewardedItemInfo, the reported item_id is only the level within the tree.
  const int tree = MergeEventUtils::GetTreeId(itemId);
  SendMerge("MergeItemInfoDialogOpen",
            MergeEventInfoData().Add("dialog_info", Payload()
                                                        .Add("tree_id", tree)
                                                        .Add("item_id", MergeEventUtils::GetItemLevel(itemId))
                                                        .Add("max_item_id", Merge().GetLastSeenItemIndex(tree))));
}
}  // namespace game
