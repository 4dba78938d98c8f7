#include "database/dao/events/SpaceTripMetaDao.h"

namespace game {
using E = SpaceTripMetaEntity;
const TableOf<E> E::Table{"space_trip_meta",
                          {{"id", &E::Id, GivenKey},
                           {"segment", &E::Segment},
                           {"total_progress", &E::TotalProgress},
                           {"ball_count", &E::BallCount},
                           {"last_claimed_step", &E::LastClaimedStep},
                           {"is_extra_reward_claimed", &E::IsExtraBallRewardClaimed},
                           {"win_streak", &E::WinStreak},
                           {"is_first_event_in_lifetime", &E::IsFirstEventInLifetime},
                           {"sync_state", &E::SyncState},
                           {"sync_id", &E::SyncId},
                           {"auto_shown_dialog_count", &E::AutoShownDialogCount, AddedLater},
                           {"last_dialog_seen_level", &E::LastDialogSeenLevel, AddedLater},
                           {"has_seen_info_dialog", &E::HasSeenInfoDialog, AddedLater}}};
}  // namespace game
