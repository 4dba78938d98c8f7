#include "database/dao/events/TeamChestMetaDao.h"

#include <TeamChest/teamChestInfoMeta.pb.h>

#include "protocol/Messages.h"

namespace game {
using E = TeamChestMetaEntity;
const TableOf<E> E::Table{"team_chest_meta",
                          {{"id", &E::Id, GivenKey},
                           {"player_progress", &E::PlayerProgress},
                           {"team_progress", &E::TeamProgress},
                           {"claim_state", &E::ClaimState},
                           {"contributed_team_id", &E::ContributedTeamId},
                           {"state", &E::State},
                           {"sync_state", &E::SyncState},
                           {"last_seen_team_progress", &E::LastSeenTeamProgress, AddedLater},
                           {"segment", &E::Segment, AddedLater},
                           {"should_show_dialog_automatically", &E::ShouldShowDialogAutomatically, AddedLater},
                           {"did_saw_claim_for_reward_target", &E::DidSawClaimForRewardTarget, AddedLater},
                           {"has_seen_info_dialog", &E::HasSeenInfoDialog, AddedLater},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial, AddedLater},
                           {"event_display_indicator_state", &E::EventDisplayIndicatorState, AddedLater}}};

void E::UpdateDataWithInfoMeta(TeamChestEventState state, const pb::TeamChestInfoMeta* info, int claimState,
                               int64_t teamId, bool isWaitingForTutorial, bool isEventOver, int64_t userId,
                               int64_t userTeamId) {
  if (State == TeamChestEventState::Completed) return;
  State = state;
  ClaimState = claimState;
  ContributedTeamId = teamId;
  IsWaitingForTutorial = isWaitingForTutorial;
  if (!info) return;
  TeamProgress = info->teamprogress();
  if (!isEventOver) Segment = info->segment();
  for (const auto& member : info->chestmembers())
    if (member.userid() == userId) PlayerProgress = userTeamId != 0 && userTeamId == teamId ? member.progress() : 0;
}
}  // namespace game
