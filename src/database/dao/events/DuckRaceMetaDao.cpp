/*
 * Maps the duck races to their table and keeps them in step with the opponents, which are stored
 * by another dao under the same event id. Removing a race therefore removes its opponents as well.
 */
#include "database/dao/events/DuckRaceMetaDao.h"

#include "database/dao/events/OpponentDaos.h"

namespace game {
using E = DuckRaceMetaEntity;
// The last column spells out its SQL type. SQLite adds a NOT NULL column to an existing table only
// if it has a default that is not null.
const TableOf<E> E::Table{"duck_race_meta",
                          {{"id", &E::Id, GivenKey},
                           {"try_count", &E::TryCount},
                           {"try_start_time", &E::TryStartTime},
                           {"try_end_time", &E::TryEndTime},
                           {"start_level", &E::StartLevel},
                           {"stage", &E::Stage},
                           {"state", &E::State},
                           {"sync", &E::Sync},
                           {"max_step", &E::MaxStep},
                           {"progress", &E::Progress},
                           {"last_pass_time", &E::LastPassTime, AddedLater},
                           {"win_count", &E::WinCount, AddedLater},
                           {"did_saw_join_dialog_for_stage", &E::DidSawJoinDialogForStage, AddedLater},
                           {"stage_level_count", &E::StageLevelCount, AddedLater},
                           {"stage_reward_data", &E::StageRewardData, "TEXT NOT NULL DEFAULT ''"}}};

void DuckRaceMetaDao::RemoveEntry(int eventId) {
  // Both deletions belong to one Write. The base class is named because a plain RemoveEntry would
  // call this override again without end.
  Write([&] {
    MetaDao::RemoveEntry(eventId);
    DuckRaceOpponentDao::Instance().ClearOpponents(eventId);
  });
}
// Of the races in a table of an earlier version, the ten newest are enough.
void DuckRaceMetaDao::ColumnsAdded(int) {
  DeleteAllButNewest(10);
}
}  // namespace game
