#include "database/dao/events/RiriDudaMetaDao.h"

#include "database/dao/events/OpponentDaos.h"

namespace game {
using E = RiriDudaMetaEntity;
const TableOf<E> E::Table{"star_race_meta",
                          {{"id", &E::Id, GivenKey},
                           {"try_count", &E::TryCount},
                           {"win_count", &E::WinCount},
                           {"stage", &E::Stage},
                           {"progress", &E::Progress},
                           {"stage_start_time", &E::StageStartTime},
                           {"stage_end_time", &E::StageEndTime},
                           {"is_stage_finished", &E::IsStageFinished},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"is_stage_result_dialog_shown", &E::IsStageResultDialogShown},
                           {"sync_id", &E::SyncId},
                           {"did_see_join_dialog_for_stage", &E::DidSeeJoinDialogForStage, AddedLater},
                           {"has_seen_info_dialog_for_stage", &E::HasSeenInfoDialogForStage, AddedLater},
                           {"try_count_for_stage", &E::TryCountForStage, AddedLater},
                           {"start_level", &E::StartLevel, AddedLater}}};

void RiriDudaMetaDao::RemoveEntry(int eventId) {
  Write([&] {
    MetaDao::RemoveEntry(eventId);
    RiriDudaOpponentDao::Instance().ClearOpponents(eventId);
  });
}
}  // namespace game
