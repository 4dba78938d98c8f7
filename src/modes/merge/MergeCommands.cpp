/*
 * Passes the server's answers about the merge event to MergeEventService::OnAnswer, together with
 * the record and sync id that came with them. Requests that carry a sync id read it from the
 * player's stored record.
 */
#include "modes/merge/MergeCommands.h"

#include "events/AnswerStatus.h"
#include "modes/merge/MergeEventService.h"

namespace game {
using enum MergeResponseStatus;
STORED_COMMAND(SetMergeStateCommand);

// The info points into the answer, so it must not be kept beyond the call. It is null if the
// answer has none.
static void Tell(MergeResponseStatus status, const auto& answer) {
  MergeEventService::Instance().OnAnswer(status, answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid());
}

void JoinMergeCommand::OnReply(const Answer& answer) {
  Tell(ReadStatus(LogTag::Merge, "merge join", answer.status(), {Joined, Refused, AlreadyJoined}), answer);
}

void GetMergeInfoCommand::FillLate(Request& request) const {
  // This is -1 as long as no record of the event is stored.
  request.set_syncid(MergeEventService::GetMostRecentSyncId(request.eventid()));
}
void GetMergeInfoCommand::OnReply(const Answer& answer) {
  Tell(ReadStatus(LogTag::Merge, "merge get info", answer.status(), {Success, NotJoined, News, News}), answer);
  // Has to come after Tell, because OnAnswer still asks IsOvertaken to decide whether the server's
  // record replaces the stored one.
  SetMergeStateCommand::SettleOvertaking(_request.eventid());
}

std::span<const StoredField> SetMergeStateCommand::Fields() const {
  // Static, because the returned span only points to the array. The sync id is not listed, since
  // FillLate sets it.
  static constexpr StoredField fields[] = {
      {"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
      {"is_waiting_for_tutorial", Request::kIsWaitingForTutorialFieldNumber},
      {"is_waiting_for_gameplay_tutorial", Request::kIsWaitingForGameplayTutorialFieldNumber},
      {"is_waiting_for_reward_tutorial", Request::kIsWaitingForRewardTutorialFieldNumber},
      {"is_completed", Request::kIsCompletedFieldNumber},
      {"board_data", Request::kBoardDataFieldNumber},
      {"energy_count", Request::kEnergyCountFieldNumber},
      {"has_seen_join_dialog", Request::kHasSeenJoinDialogFieldNumber},
      {"energy_claim_counts", Request::kTotalCollectedEnergyDataFieldNumber}};
  return fields;
}
// The sync id is filled in when the command is sent, because the server refuses an older one.
void SetMergeStateCommand::FillLate(Request& request) const {
  request.set_syncid(MergeEventService::GetMostRecentSyncId(request.eventid()));
}
void SetMergeStateCommand::OnReply(const Answer& answer) {
  Tell(ReadStatus(LogTag::Merge, "merge set state", answer.status(), {Success, Refused, NeedSync, NeedSync}), answer);
}
}  // namespace game
