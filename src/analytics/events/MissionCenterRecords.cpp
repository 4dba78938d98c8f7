#include "analytics/events/MissionCenterRecords.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"

namespace game {
namespace {
std::vector<Payload> Missions(const MissionCenterInfo& center) {
  std::vector<Payload> missions;
  for (const auto& [type, progress, requirements] : center.Missions)
    missions.push_back(
        Payload().Add("mission_type", type).Add("progress", progress).Add("stage_requirements", requirements));
  return missions;
}
Payload MissionCenterProgressSnapShotData(const MissionCenterInfo& center) {
  std::vector<std::vector<Payload>> chests;
  for (const auto& rewards : center.ChestRewards) chests.push_back(RewardsForAnalytics(rewards));
  return center.Variant.AddFeatureDataToJson(
      JsonBaseWithLevelInfoData()
          .Add("mission_progress_snapshot", Payload().Add("missions", Missions(center)).Add("chest_rewards", chests))
          .Add("mission_center_segment", center.SegmentIndex)
          .Add("event_key", center.EventKey));
}
}  // namespace

void GameAnalytics::SendMissionCenterDialogOpenData(const MissionCenterInfo& center, bool isForceOpen) {
  Send({.Name = "MissionCenterDialogOpen",
        .Value = !isForceOpen,
        .Text1 = center.EventId,
        .Data = MissionCenterProgressSnapShotData(center)});
}
void GameAnalytics::SendMissionCenterMissionClaimData(const MissionCenterInfo& center, bool isForceClaim, int stage,
                                                      int missionType) {
  Send({.Name = "MissionCenterMissionClaim",
        .Value = !isForceClaim,
        .Text1 = center.EventId,
        .Text2 = stage,
        .Text3 = missionType,
        .Data = MissionCenterProgressSnapShotData(center)});
}
void GameAnalytics::SendMissionCenterChestClaimData(const MissionCenterInfo& center, int chest, int capableStage,
                                                    bool isForceClaim) {
  Send({.Name = "MissionCenterChestClaim",
        .Value = !isForceClaim,
        .Text1 = center.EventId,
        .Text2 = chest + 1,
        .Text3 = capableStage,
        .Data = MissionCenterProgressSnapShotData(center)});
}
void GameAnalytics::SendMissionCenterProgressData(const MissionCenterInfo& center, int missionType, int oldProgress,
                                                  int deltaProgress, int newProgress) {
  // The keys must stay as they are: "new_progress" is the gain, and "total_progress" the new progress.
  Send({.Name = "MissionCenterProgress",
        .Text1 = center.EventId,
        .Text2 = missionType,
        .Data = center.Variant.AddFeatureDataToJson(
            JsonBaseWithLevelInfoData()
                .Add("mission_center_segment", center.SegmentIndex)
                .Add("event_key", center.EventKey)
                .Add("mission_progress_info", Payload()
                                                  .Add("missions", Missions(center))
                                                  .Add("previous_progress", oldProgress)
                                                  .Add("new_progress", deltaProgress)
                                                  .Add("total_progress", newProgress)))});
}
void GameAnalytics::SendMissionCenterFinishData(int eventId) {
  Send({.Name = "MissionCenterFinish", .Text1 = eventId, .Data = JsonBaseWithLevelInfoData()});
}
}  // namespace game
