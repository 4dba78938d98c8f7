#include "analytics/events/JetpackRideRecords.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"

namespace game {
namespace {
void SendWithProgress(const char* name, const JetpackRideInfo& ride) {
  GameAnalytics::Send({.Name = name,
                       .Text1 = ride.EventId,
                       .Text2 = ride.ClosestPassedCheckpoint,
                       .Text3 = ride.CurrentProgress,
                       .Data = FeatureDataWithLevelInfo(ride.Variant)});
}
void SendClaim(const JetpackRideInfo& ride, std::span<const RewardData> rewards, bool isAll, int checkpoint,
               int stage) {
  const auto info = Payload()
                        .Add("is_forced", int(ride.ShouldForceClaim))
                        .Add("is_claim_all", int(isAll))
                        .Add("is_event_active", int(ride.IsActive))
                        .Add("users_current_checkpoint", ride.ClosestPassedCheckpoint)
                        .Add("users_current_stage", ride.CurrentProgress);
  GameAnalytics::Send(
      {.Name = "JetpackRideClaim",
       .Text1 = ride.EventId,
       .Text2 = checkpoint,
       .Text3 = stage,
       .Data = ride.Variant.AddFeatureDataToJson(
           JsonBaseWithLevelInfoData().Add("jetpack_ride_info", info).Add("rewards", RewardsByNumber(rewards)))});
}
}  // namespace

void GameAnalytics::SendJetpackRideEnterData(const JetpackRideInfo& ride) {
  std::vector<Payload> checkpoints;
  for (const auto& [target, rewards] : ride.Checkpoints)
    checkpoints.push_back(Payload().Add("target", target).Add("rewards", RewardsByNumber(rewards)));
  Send({.Name = "JetpackRideEnter",
        .Text1 = ride.EventId,
        .Text2 = ride.Segment,
        .Data = ride.Variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add("jetpack_ride_info", checkpoints))});
}
void GameAnalytics::SendJetpackRideClaimData(const JetpackRideInfo& ride, std::span<const RewardData> rewards,
                                             int checkpoint, int requiredProgress) {
  SendClaim(ride, rewards, false, checkpoint, requiredProgress);
}
void GameAnalytics::SendJetpackRideClaimAllData(const JetpackRideInfo& ride, std::span<const RewardData> rewards) {
  SendClaim(ride, rewards, true, 0, 0);
}
void GameAnalytics::SendJetpackRideIconClickData(const JetpackRideInfo& ride) {
  SendWithProgress("JetpackRideIconClick", ride);
}
void GameAnalytics::SendJetpackRideProgressData(const JetpackRideInfo& ride) {
  SendWithProgress("JetpackRideProgress", ride);
}
}  // namespace game
