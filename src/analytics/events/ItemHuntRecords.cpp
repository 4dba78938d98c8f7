/*
 * Builds the analytics events of the item hunt. The public functions each assemble a payload and
 * hand it to SendItemHuntEvent, which adds the event id, the group id and the rank. Entering
 * describes how the boost modes are set up, opening the dialog and activating a boost describe the
 * present state, and the result sums up what the boosts have brought.
 */
#include "analytics/events/ItemHuntRecords.h"

#include <fmt/format.h>

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"

namespace game {
namespace {
void SendItemHuntEvent(const char* name, const ItemHuntInfo& hunt, Payload data) {
  GameAnalytics::Send(
      {.Name = name, .Text1 = hunt.EventId, .Text2 = hunt.GroupId, .Text3 = hunt.Rank, .Data = std::move(data)});
}

Payload WithInfo(const ItemHuntInfo& hunt) {
  // Without a current mode, the target, multiplier and timer are those of a default BoostMode.
  const ItemHuntInfo::BoostMode mode = hunt.CurrentBoostMode.value_or(ItemHuntInfo::BoostMode());
  // The remaining time is passed on only while a boost is active; otherwise the optional is empty,
  // so a leftover time is not reported.
  const auto remaining = hunt.IsBoostModeActive ? std::optional(hunt.BoostModeRemainingTime) : std::nullopt;
  return FeatureDataWithLevelInfo(hunt.Variant)
      .Add("item_hunt_info", Payload()
                                 .Add("total_score_of_user", hunt.TotalProgress)
                                 .Add("boost_mode_active", hunt.IsBoostModeActive)
                                 .Add("boost_mode_target", mode.TargetScore)
                                 .Add("boost_mode_progress", hunt.BoostModeProgress)
                                 .Add("boost_mode_multiplier", mode.Multiplier)
                                 .Add("boost_mode_timer", mode.Duration)
                                 .Add("remaining_boost_mode_time", remaining)
                                 .Add("boost_step", hunt.CurrentBoostModeIndex));
}

// The modes by column, each as a text: {"targets": "10,20,30"}
Payload BoostSetup(const ItemHuntInfo& hunt) {
  Payload setup;
  // Always present, so an event without boost modes can be told from one whose list is empty: the
  // latter has true here and empty texts for its columns.
  setup.Add("boost_mode_enable", hunt.BoostModes.has_value());
  if (!hunt.BoostModes) return setup;
  std::vector<int> steps, targets, multipliers, durations;
  // The names are bound by position, so they depend on the order of the members in BoostMode.
  for (const auto& [target, multiplier, duration] : *hunt.BoostModes) {
    // The size before the insertion is the index of the mode: three modes give "0,1,2".
    steps.push_back(int(steps.size()));
    targets.push_back(target);
    multipliers.push_back(multiplier);
    durations.push_back(duration);
  }
  const auto text = [](const std::vector<int>& column) { return fmt::to_string(fmt::join(column, ",")); };
  return std::move(setup)
      .Add("steps", text(steps))
      .Add("loopType", std::to_string(hunt.BoostModeLoopType))
      .Add("targets", text(targets))
      .Add("multipliers", text(multipliers))
      .Add("durations", text(durations));
}
}  // namespace

// The only one of these events that carries the whole setup, next to the level info instead of the
// present boost state.
void GameAnalytics::SendItemHuntEnter(const ItemHuntInfo& hunt) {
  SendItemHuntEvent("ItemHuntEnter", hunt, FeatureDataWithLevelInfo(hunt.Variant).Add("boost_setup", BoostSetup(hunt)));
}
void GameAnalytics::SendItemHuntDialogOpen(const ItemHuntInfo& hunt, std::string_view triggerReason) {
  SendItemHuntEvent("ItemHuntDialogOpen", hunt, WithInfo(hunt).Add("trigger_reason", triggerReason));
}
void GameAnalytics::SendItemHuntBoostModeActivated(const ItemHuntInfo& hunt) {
  SendItemHuntEvent("ItemHuntBoostModeActivated", hunt, WithInfo(hunt));
}
// Starts from the claimed rewards rather than from WithInfo, and reports totals over the hunt: how
// often boosts were activated, the score gained by them and how long they lasted.
void GameAnalytics::SendItemHuntResult(const ItemHuntInfo& hunt, std::span<const RewardData> rewards,
                                       const Participants& participants) {
  SendItemHuntEvent("ItemHuntResult", hunt,
                    hunt.Variant.AddFeatureDataToJson(RewardClaimData(rewards))
                        .Add("item_hunt_info", Payload()
                                                   .Add("total_score_of_user", hunt.TotalProgress)
                                                   .Add("boost_activation_count", hunt.BoostActivationCount)
                                                   .Add("boosted_score", hunt.ProgressGainedByBoostMode)
                                                   .Add("boost_duration", hunt.BoostActiveDuration))
                        .Add("participants", participants.All()));
}
}  // namespace game
