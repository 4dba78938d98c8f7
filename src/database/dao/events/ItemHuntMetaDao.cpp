/*
 * Binds the player's state in an item hunt to the columns of item_hunt_meta. The score has no
 * column of its own: with 30 boosted and 12 not boosted it is 42, and that sum is what
 * last_synced_progress must be compared with. The last seen progress covers the part without boost
 * alone.
 */
#include "database/dao/events/ItemHuntMetaDao.h"

namespace game {
using E = ItemHuntMetaEntity;
// The column names live on in the players' databases, so a member can be renamed by itself but a
// column cannot.
const TableOf<E> E::Table{"item_hunt_meta",
                          {{"id", &E::Id, GivenKey},
                           {"sync_id", &E::SyncId},
                           {"boosted_progress", &E::BoostedProgress},
                           {"nonboosted_progress", &E::NonBoostedProgress},
                           {"collected_item_count", &E::CollectedItemCount},
                           {"total_boost_bar_progress", &E::TotalBoostBarProgress},
                           {"boost_end_time", &E::BoostEndTime},
                           {"group_id", &E::GroupId},
                           {"is_waiting_for_finger_tutorial", &E::IsWaitingForFingerTutorial},
                           {"is_waiting_for_boost_mode_tutorial", &E::IsWaitingForBoostModeTutorial},
                           {"is_waiting_for_gameplay_tutorial", &E::IsWaitingForGameplayTutorial},
                           {"is_joined_to_challenge", &E::IsJoinedToChallenge},
                           {"is_finished", &E::IsFinished},
                           {"last_seen_rank", &E::LastSeenRank},
                           {"last_seen_nonboosted_progress", &E::LastSeenNonBoostedProgress},
                           {"last_synced_progress", &E::LastSyncedProgress}}};
}  // namespace game
