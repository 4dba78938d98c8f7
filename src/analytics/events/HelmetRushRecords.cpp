/*
 * Builds the analytics events of the helmet rush: entering a group, claiming the rewards and
 * opening the dialog. All three put the event id and the group id into the first two texts, and
 * the last two add the rank as the third. The remaining values go into the payload, together with
 * the data of the feature variant.
 */
#include "analytics/events/HelmetRushRecords.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"

namespace game {
void GameAnalytics::SendHelmetRushEnterData(int eventId, const FeatureVariantData& variant, int64_t groupId) {
  Send({.Name = "HelmetRushEnter", .Text1 = eventId, .Text2 = groupId, .Data = FeatureDataWithLevelInfo(variant)});
}
void GameAnalytics::SendHelmetRushClaimData(int eventId, const FeatureVariantData& variant, int64_t groupId, int rank,
                                            int helmetCount, std::span<const RewardData> rewards,
                                            const Participants& participants) {
  Send({.Name = "HelmetRushClaim",
        .Text1 = eventId,
        .Text2 = groupId,
        .Text3 = rank,
        .Data = variant.AddFeatureDataToJson(RewardClaimData(rewards)
                                                 .Add("helmet_rush_info", Payload().Add("helmet_count", helmetCount))
                                                 .Add("participants", participants.All()))});
}
void GameAnalytics::SendHelmetRushDialogOpenEvt(int eventId, const FeatureVariantData& variant, int64_t groupId,
                                                int rank, std::span<const RewardData> marathonRewards,
                                                const std::optional<HelmetRushMarathonInfo>& marathon) {
  // Stays empty without a marathon, but is still added to the event under its key.
  Payload info;
  if (marathon) {
    // Steps count from 1 and Targets from 0: on step 2 the goal is Targets[1]. A step of 0 wraps
    // around to a huge number, so it fails the range check below just like a step past the end,
    // and the goal is sent as -1.
    const size_t step = marathon->CurrentStep - 1;
    info.Add("step_count", marathon->TotalStepCount)
        .Add("step_of_user", marathon->CurrentStep)
        .Add("progress_at_step", marathon->RelativeProgress)
        .Add("total_score_of_user", marathon->CurrentProgress)
        .Add("goal_at_step", step < marathon->Targets.size() ? marathon->Targets[step] : -1)
        .Add("segment_of_user", marathon->SegmentIndex);
  }
  Send({.Name = "HelmetRushDialogOpen",
        .Text1 = eventId,
        .Text2 = groupId,
        .Text3 = rank,
        .Data = variant.AddFeatureDataToJson(JsonBaseData()
                                                 .Add("marathon_rewards", RewardsByNumber(marathonRewards))
                                                 .Add("helmet_rush_marathon_info", info))});
}
}  // namespace game
