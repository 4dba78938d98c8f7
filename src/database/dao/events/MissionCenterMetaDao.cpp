#include "database/dao/events/MissionCenterMetaDao.h"

#include "database/dao/events/MissionDaos.h"

namespace game {
using E = MissionCenterMetaEntity;
const TableOf<E> E::Table{"mission_center_meta",
                          {{"id", &E::Id, GivenKey},
                           {"chest_claim_state", &E::ChestClaimState},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"segment", &E::Segment},
                           {"sync_id", &E::SyncId},
                           {"last_seen_claimable_mission_count", &E::LastSeenClaimableMissionCount},
                           {"is_event_finished", &E::IsEventFinished},
                           {"is_event_blocked", &E::IsEventBlocked},
                           {"is_first_event_consumed", &E::IsFirstEventConsumed},
                           {"last_seen_claim_capable_chest_count", &E::LastSeenClaimCapableChestCount},
                           {"is_finger_tutorial_shown", &E::IsFingerTutorialShown},
                           {"is_dependencies_satisfied", &E::IsDependenciesSatisfied}}};

void MissionCenterMetaDao::RemoveEntry(int eventId) {
  Write([&] {
    MetaDao::RemoveEntry(eventId);
    MissionCenterMissionMetaDao::Instance().DeleteByEventId(eventId);
  });
}
}  // namespace game
