#include "database/dao/events/MissionDaos.h"

namespace game {
const TableOf<MissionCenterMissionMetaEntity> MissionCenterMissionMetaEntity::Table{
    "mission_meta",
    {{"id", &MissionCenterMissionMetaEntity::Id, CountedKey},
     {"event_id", &MissionCenterMissionMetaEntity::EventId},
     {"mission_type", &MissionCenterMissionMetaEntity::MissionType},
     {"mission_progress", &MissionCenterMissionMetaEntity::MissionProgress},
     {"last_claimed_stage", &MissionCenterMissionMetaEntity::LastClaimedStage}},
    "UNIQUE(event_id, mission_type)"};

const TableOf<MissionCenterPreEventEntity> MissionCenterPreEventEntity::Table{
    "mission_center_pre_event",
    {{"id", &MissionCenterPreEventEntity::Id, CountedKey},
     {"timestamp", &MissionCenterPreEventEntity::Timestamp},
     {"mission_type", &MissionCenterPreEventEntity::MissionType},
     {"progress", &MissionCenterPreEventEntity::Progress}}};

bool AsksHowFar(MissionType type) {
  using enum MissionType;
  return type == ReachSpaceTripStage || type == ReachMarathonStage || type == WinRiriDudaStage ||
         type == ReachJetpackRideCheckpoint;
}

void MissionCenterPreEventDao::AddProgressEntry(MissionType type, int progress, int64_t timestamp) {
  InsertEntity(std::make_shared<MissionCenterPreEventEntity>(std::nullopt, timestamp, type, progress));
}
int MissionCenterPreEventDao::GetTotalProgress(MissionType type, int64_t startTime) {
  int total = 0;
  for (const Row& row : Select("WHERE mission_type=? AND timestamp>=? ORDER BY id", {int(type), startTime}))
    total = AsksHowFar(type) ? row->Progress : total + row->Progress;
  return total;
}
}  // namespace game
