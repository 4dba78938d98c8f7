/*
 * Binds the super ball's state to the columns of super_ball_meta. The two streak columns carry the
 * AddedLater mark because tables exist that were created without them; a further column would need
 * the same care.
 */
#include "database/dao/SuperBallMetaDao.h"

namespace game {
using E = SuperBallMetaEntity;
const TableOf<E> E::Table{"super_ball_meta",
                          {{"id", &E::Id, GivenKey},
                           {"progress", &E::Progress},
                           {"activation_count", &E::ActivationCount},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"sync_id", &E::SyncId},
                           {"is_waiting_for_finger_tutorial", &E::IsWaitingForFingerTutorial},
                           {"did_seen_activation_animation", &E::DidSeenActivationAnimation},
                           {"active_level_streak", &E::ActiveLevelStreak, AddedLater},
                           {"dynamic_level_streak", &E::DynamicLevelStreak, AddedLater}}};
}  // namespace game
