#include "database/dao/events/TreasureCaveMetaDao.h"

namespace game {
using E = TreasureCaveMetaEntity;
const TableOf<E> E::Table{"treasure_cave_meta",
                          {{"id", &E::Id, GivenKey},
                           {"challenge_end_time", &E::ChallengeEndTime},
                           {"segment_index", &E::SegmentIndex},
                           {"try_count", &E::TryCount},
                           {"win_streak", &E::LevelWinStreak},
                           {"current_step", &E::CurrentStep},
                           {"opponent_data", &E::OpponentData},
                           {"sync_id", &E::SyncId},
                           {"is_waiting_for_tutorial", &E::IsWaitingForTutorial},
                           {"is_on_challenge", &E::IsOnChallenge},
                           {"is_event_won", &E::IsEventWon},
                           {"is_waiting_for_finger_tutorial", &E::IsWaitingForFingerTutorial},
                           {"is_join_dialog_seen", &E::IsJoinDialogSeen},
                           {"is_event_blocked", &E::IsEventBlocked},
                           {"avatar_id", &E::AvatarIdWhenEventStarted, AddedLater},
                           {"join_popup_force_show_counter", &E::JoinPopupForceShowCounter, AddedLater},
                           {"join_popup_shown_counter", &E::JoinPopupShownCounter, AddedLater}}};

constexpr int OpponentsAtFirst = 99;

int E::GetOpponentCount(int stepIndex) const {
  const bool isKnown = OpponentData && stepIndex >= 0 && stepIndex < OpponentData->opponentcountperstep_size();
  return isKnown ? OpponentData->opponentcountperstep(stepIndex) : OpponentsAtFirst;
}
int E::CurrentOpponentCount() const {
  return GetOpponentCount(CurrentStep - 1);
}
}  // namespace game
