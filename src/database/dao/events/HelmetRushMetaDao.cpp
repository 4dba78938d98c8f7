/*
 * Maps the player's state in each helmet rush to its table and, on opening, moves the newest row
 * of the old star tournament table into it. The old table is dropped afterwards, so later openings
 * find nothing to move and return early.
 */
#include "database/dao/events/HelmetRushMetaDao.h"

namespace game {
using E = HelmetRushMetaEntity;
const TableOf<E> E::Table{"helmet_rush_meta",
                          {{"id", &E::Id, GivenKey},
                           {"helmet_progress", &E::HelmetProgress},
                           {"win_streak", &E::WinStreak},
                           {"rank", &E::Rank},
                           {"is_waiting_finger_tutorial", &E::IsWaitingFingerTutorial},
                           {"is_waiting_marathon_tutorial", &E::IsWaitingMarathonTutorial},
                           {"sync_id", &E::SyncId},
                           {"has_seen_info_dialog", &E::HasSeenInfoDialog},
                           {"is_joined_to_challenge", &E::IsJoinedToChallenge},
                           {"is_rank_reward_claimed", &E::IsRankRewardClaimed},
                           {"last_claimed_marathon_step", &E::LastClaimedMarathonStep},
                           {"last_seen_progress", &E::LastSeenProgress},
                           {"is_marathon_active", &E::IsMarathonActive},
                           {"segment", &E::Segment},
                           {"group_id", &E::GroupId},
                           {"last_seen_claimable_marathon_reward_count", &E::LastSeenClaimableMarathonRewardCount},
                           {"last_synced_progress", &E::LastSyncedProgress},
                           {"is_claimability_confirmed", &E::IsClaimabilityConfirmed}}};

// The event was once called star tournament. Only the newest row is taken over, and only if the player had joined.
void HelmetRushMetaDao::Opened() {
  constexpr auto old = "star_tournament_meta";
  // The count serves twice: 0 means that there is no old table, and 7 means that it lacks
  // has_seen_info_dialog, for which 0 is then written.
  const int columns = Database().GetColumnCount(old);
  if (columns == 0) return;
  Write([&] {
    // The newest row is picked before its state is checked. If its state is 1, nothing is moved,
    // even when an older row has state 2. A row with progress 30 and state 3 arrives with 30 as
    // both its score and its last synced progress, and with its rank reward claimed; state 2
    // leaves the reward unclaimed. OR IGNORE keeps a row that already has this id.
    Database().ExecuteUpdate(fmt::format(
        "INSERT OR IGNORE INTO helmet_rush_meta (id, helmet_progress, win_streak, rank, is_waiting_finger_tutorial, "
        "is_waiting_marathon_tutorial, sync_id, has_seen_info_dialog, is_joined_to_challenge, is_rank_reward_claimed, "
        "last_claimed_marathon_step, last_seen_progress, is_marathon_active, segment, group_id, "
        "last_seen_claimable_marathon_reward_count, last_synced_progress, is_claimability_confirmed) "
        "SELECT id, progress, win_streak, rank, 0, 0, 0, {}, 1, state = 3, 0, 0, 0, 0, group_id, 0, progress, 0 "
        "FROM (SELECT * FROM {} ORDER BY id DESC LIMIT 1) WHERE state IN (2, 3)",
        columns == 7 ? "0" : "has_seen_info_dialog", old));
    // The old table goes even when no row qualified; otherwise the move would be tried at each
    // opening.
    Database().DropTable(old);
  });
}
}  // namespace game
