#include "database/dao/events/TeamBattleMetaDao.h"

namespace game {
using E = TeamBattleMetaEntity;
const TableOf<E> E::Table{"team_battle_meta",
                          {{"id", &E::Id, GivenKey},
                           {"user_progress", &E::UserProgress},
                           {"team_progress", &E::TeamProgress},
                           {"last_claimed_marathon_step", &E::LastClaimedMarathonStep},
                           {"are_rank_rewards_claimed", &E::AreRankRewardsClaimed},
                           {"contributed_team_id", &E::ContributedTeamId},
                           {"segment", &E::Segment},
                           {"is_waiting_for_dialog_tutorial", &E::IsWaitingForDialogTutorial},
                           {"is_team_joined_to_event", &E::IsTeamJoinedToEvent},
                           {"sync_id", &E::SyncId},
                           {"last_seen_progress", &E::LastSeenProgress},
                           {"last_seen_team_rank", &E::LastSeenTeamRank},
                           {"last_seen_claimable_marathon_reward_count", &E::LastSeenClaimableMarathonRewardCount},
                           {"last_synced_progress", &E::LastSyncedProgress},
                           {"is_finger_tutorial_shown", &E::IsFingerTutorialShown},
                           {"has_seen_info_dialog", &E::HasSeenInfoDialog, AddedLater}}};
}  // namespace game
