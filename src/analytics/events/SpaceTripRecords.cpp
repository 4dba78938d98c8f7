#include "analytics/events/SpaceTripRecords.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "foundation/data/ServerJson.h"

namespace game {
namespace {
Payload SpaceTripInfoData(const SpaceTripInfo& trip) {
  return trip.Variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add(
      "space_trip_info", Payload().Add("stage_target_score", trip.StageTargetScore).Add("ball_count", trip.BallCount)));
}
void SendWithProgress(const char* name, const SpaceTripInfo& trip, Payload data) {
  GameAnalytics::Send({.Name = name,
                       .Text1 = trip.EventId,
                       .Text2 = trip.LastClaimedStep,
                       .Text3 = trip.TotalProgress,
                       .Data = std::move(data)});
}
}  // namespace

void GameAnalytics::SendSpaceTripEnterData(const SpaceTripInfo& trip, const ServerJson& segment) {
  Send({.Name = "SpaceTripEnter",
        .Text1 = trip.EventId,
        .Text2 = trip.Segment,
        .Data = trip.Variant.AddFeatureDataToJson(
            JsonBaseWithLevelInfoData().Add("space_trip_info", Payload::FromText(segment.ToJson())))});
}
void GameAnalytics::SendSpaceTripDialogOpenData(const SpaceTripInfo& trip) {
  SendWithProgress("SpaceTripDialogOpen", trip, SpaceTripInfoData(trip));
}
void GameAnalytics::SendSpaceTripQuitData(const SpaceTripInfo& trip) {
  SendWithProgress("SpaceTripQuit", trip, SpaceTripInfoData(trip));
}
void GameAnalytics::SendSpaceTripClaimData(const SpaceTripInfo& trip, int step, int targetScore,
                                           const RewardData& reward) {
  Send({.Name = "SpaceTripClaim",
        .Text1 = trip.EventId,
        .Text2 = step,
        .Text3 = targetScore,
        .Data = SpaceTripInfoData(trip).Add("rewards", RewardsByNumber({&reward, 1}))});
}
void GameAnalytics::SendSpaceTripProgressData(const SpaceTripInfo& trip, const SpaceTripShot& shot) {
  SendWithProgress("SpaceTripProgress", trip,
                   JsonBaseData().Add("space_trip_info", Payload()
                                                             .Add("user_selected_multiplier", shot.SelectedMultiplier)
                                                             .Add("num_bounces_on_bumpers", shot.BumperHitCount)
                                                             .Add("bucket_multiplier", shot.BucketMultiplier)
                                                             .Add("total_score", shot.Score)
                                                             .Add("target_score", trip.StageTargetScore)
                                                             .Add("remaining_ball_count", trip.BallCount)
                                                             .Add("duration", shot.DurationInSeconds)
                                                             .Add("force", shot.Force)));
}
}  // namespace game
