/*
 * Fills the requests of the treasure cave's commands and passes the answers on to
 * TreasureCaveEventService. TakeState sorts answers by status for all commands but the first join,
 * which has no sync cases. The commands that send a sync id look it up in FillLate and not when
 * they are made. SetTreasureCaveCommand carries a copy of the player's progress and lists its
 * fields for storage.
 */
#include "events/treasurecave/TreasureCaveCommands.h"

#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/logging/LogManager.h"

namespace game {
STORED_COMMAND(SetTreasureCaveCommand);

namespace {
// The statuses as they stand in the answers. TakeState deals with all of them but NotJoined.
constexpr int Success = 0, NotJoined = 1, EventFullSyncNeeded = 2, SyncNeeded = 3;

// Returns false if the answer has another status, or no record of the player.
bool TakeState(const auto& answer) {
  if (!answer.has_infometa()) return false;
  auto& event = TreasureCaveEventService::Instance();
  // The status decides whose progress counts: after Success the device normally keeps its own,
  // while the two sync cases replace it with the server's. A full sync also switches to the event
  // named in the answer.
  if (answer.status() == Success)
    event.OnMetaReceived(answer.infometa(), answer.syncid());
  else if (answer.status() == SyncNeeded)
    event.OnMetaSyncNeeded(answer.infometa(), answer.syncid());
  else if (answer.status() == EventFullSyncNeeded)
    event.OnEventFullSyncNeeded(answer.infometa(), answer.syncid());
  else
    return false;
  // True means that the record was handed over, not that it was accepted: the service may still
  // refuse it as belonging to another event.
  return true;
}
int SyncIdOf(int64_t eventId) {
  return TreasureCaveEventService::GetMostRecentSyncId(int(eventId));
}
void LogUnexpected(const char* command, int status) {
  LogManager::LogError(LogTag::TreasureCave, "Unexpected status in treasure cave {} command. Status: {}", command,
                       status);
}
}  // namespace

void JoinTreasureCaveCommand::OnReply(const Answer& answer) {
  // Success may create the player's record, so it does not go through TakeState, whose
  // OnMetaReceived needs an existing one.
  if (answer.status() == Success)
    TreasureCaveEventService::Instance().OnJoinSuccessReceived(answer.infometa(), answer.syncid());
  else if (answer.status() != NotJoined)
    LogUnexpected("join", answer.status());
}

void GetTreasureCaveInfoCommand::FillLate(Request& request) const {
  // Looked up late, so that a sync id stored after the command was made is still used.
  request.set_syncid(SyncIdOf(request.eventid()));
}
void GetTreasureCaveInfoCommand::OnReply(const Answer& answer) {
  // The order matters: TakeServerRecord asks whether the record is overtaken, so that may be
  // settled only afterwards. It is settled even if the answer brought nothing usable.
  const bool isTaken = TakeState(answer);
  SetTreasureCaveCommand::SettleOvertaking(_request.eventid());
  if (isTaken) return;
  if (answer.status() == NotJoined)
    LogManager::LogInfo(LogTag::TreasureCave, "User tried to get treasure info without joining treasure cave.");
  else
    LogUnexpected("get info", answer.status());
}

void JoinTreasureCaveChallengeCommand::FillLate(Request& request) const {
  request.set_syncid(SyncIdOf(request.eventid()));
}
void JoinTreasureCaveChallengeCommand::OnReply(const Answer& answer) {
  // Success is handled here and not by TakeState, because entering the cave also has to prepare
  // the level and tell whether the player is now playing.
  if (answer.status() == Success && answer.has_infometa()) {
    const bool hasEntered =
        TreasureCaveEventService::Instance().OnJoinChallengeSuccessReceived(answer.infometa(), answer.syncid());
    return hasEntered ? _onSuccess() : _onFail();
  }
  // A sync answer is taken over but still ends in _onFail. The caller therefore has to look at the
  // service to learn whether the player is in the cave after all. Each path through this method
  // calls exactly one of the two callbacks.
  if (!TakeState(answer) && answer.status() != NotJoined) LogUnexpected("challenge join", answer.status());
  _onFail();
}

SetTreasureCaveCommand::SetTreasureCaveCommand(const TreasureCaveMetaEntity& state) {
  _request.set_eventid(state.Id);
  _request.set_challengeendtime(state.ChallengeEndTime);
  _request.set_levelwinstreak(state.LevelWinStreak);
  _request.set_currentstep(state.CurrentStep);
  _request.set_iswaitingfortutorial(state.IsWaitingForTutorial);
  _request.set_isonchallenge(state.IsOnChallenge);
  _request.set_iseventwon(state.IsEventWon);
  // Without opponents the field stays unset, so the request does not pretend to hold an empty set
  // of them.
  if (state.OpponentData) *_request.mutable_opponentdata() = *state.OpponentData;
}
std::span<const StoredField> SetTreasureCaveCommand::Fields() const {
  // The sync id is missing from the list because FillLate supplies the current one. The event id
  // is marked as the identity; the other fields are plain state.
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"challenge_end_time", Request::kChallengeEndTimeFieldNumber},
                                           {"level_win_streak", Request::kLevelWinStreakFieldNumber},
                                           {"current_step", Request::kCurrentStepFieldNumber},
                                           {"is_waiting_for_tutorial", Request::kIsWaitingForTutorialFieldNumber},
                                           {"is_on_challenge", Request::kIsOnChallengeFieldNumber},
                                           {"is_event_won", Request::kIsEventWonFieldNumber},
                                           {"opponent_data", Request::kOpponentDataFieldNumber}};
  return fields;
}
void SetTreasureCaveCommand::FillLate(Request& request) const {
  request.set_syncid(SyncIdOf(request.eventid()));
}
void SetTreasureCaveCommand::OnReply(const Answer& answer) {
  // Whatever TakeState passes on is finished, sync demands included. What remains is logged, and a
  // status other than NotJoined is logged with its number too.
  if (TakeState(answer)) return;
  LogManager::LogError(LogTag::TreasureCave, "Failed to set treasure cave state.");
  if (answer.status() != NotJoined) LogUnexpected("set state", answer.status());
}
// This is no error: the command stays stored, and goes out again.
void SetTreasureCaveCommand::OnFailure(ReplyReason) {
  LogManager::LogWarning(LogTag::TreasureCave, "Failed to set treasure cave state.");
}
}  // namespace game
