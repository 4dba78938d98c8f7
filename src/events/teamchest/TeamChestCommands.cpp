/*
 * Three commands that carry the team chest's state to and from the server. Each constructor fills
 * the request, and OnReply or OnFailure reads the event id back from it for the log. The first two
 * send an unsuccessful status down the same path as a failed transmission, while the claim command
 * hands the status to its caller, who has to tell the cases apart.
 */
#include "events/teamchest/TeamChestCommands.h"

#include "events/EventQuestion.h"
#include "foundation/logging/LogManager.h"

namespace game {
static void LogFailure(int64_t eventId) {
  LogManager::LogWarning(LogTag::TeamChest, "Can not receive info meta for Team Chest event with id: {0}", eventId);
}

GetTeamChestInfoCommand::GetTeamChestInfoCommand(int eventId, Success onSuccess, Callback<> onFail)
    : CommandOf({.UserIdBound = true}), _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {
  _request.set_eventid(eventId);
}
void GetTeamChestInfoCommand::OnReply(const Answer& answer) {
  // The server's number is cast straight to the enum, so the order of the names in
  // TeamChestCommandStatus is part of the protocol.
  if (TeamChestCommandStatus(answer.commandstatus()) != TeamChestCommandStatus::Success)
    return OnFailure(ReplyReason::UnsuccessfulReplyError);
  _onSuccess(answer);
}
void GetTeamChestInfoCommand::OnFailure(ReplyReason) {
  LogFailure(_request.eventid());
  _onFail();
}

SyncTeamChestProgressCommand::SyncTeamChestProgressCommand(int eventId, int progress, bool isWaitingForTutorial,
                                                           Callback<int> onSuccess)
    : CommandOf({.UserIdBound = true}), _onSuccess(std::move(onSuccess)) {
  _request.set_eventid(eventId);
  _request.set_progress(progress);
  _request.set_iswaitingfortutorial(isWaitingForTutorial);
}
void SyncTeamChestProgressCommand::OnReply(const Answer& answer) {
  if (TeamChestCommandStatus(answer.commandstatus()) != TeamChestCommandStatus::Success)
    return OnFailure(ReplyReason::UnsuccessfulReplyError);
  // Taken from the request, so the caller learns which number was accepted even if the player has
  // won more balls since.
  _onSuccess(_request.progress());
}
// The caller hears nothing of a failure; `onSuccess` is simply not called.
void SyncTeamChestProgressCommand::OnFailure(ReplyReason) {
  LogFailure(_request.eventid());
}

SyncTeamChestClaimCommand::SyncTeamChestClaimCommand(int eventId, int claimState, Result onResult)
    : CommandOf({.UserIdBound = true}), _onResult(std::move(onResult)) {
  _request.set_eventid(eventId);
  _request.set_claimstate(claimState);
}
// Each status reaches the caller, AlreadyClaimed too, though all but Success are logged as
// failures first.
void SyncTeamChestClaimCommand::OnReply(const Answer& answer) {
  const auto status = TeamChestCommandStatus(answer.commandstatus());
  if (status != TeamChestCommandStatus::Success) LogFailure(_request.eventid());
  _onResult(status);
}
void SyncTeamChestClaimCommand::OnFailure(ReplyReason reason) {
  LogFailure(_request.eventid());
  // Error is given when the request can't have arrived, so the caller can treat it like an Error
  // that the server sent. In doubt there is no status, because the claim may have been marked.
  _onResult(MayHaveArrived(*this, reason) ? std::nullopt : std::optional(TeamChestCommandStatus::Error));
}
}  // namespace game
