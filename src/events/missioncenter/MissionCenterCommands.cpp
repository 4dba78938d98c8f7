/*
 * Turns the server's replies into calls on the mission center service and keeps the wording of the
 * requests in one place. Each OnReply handles success itself and gives other statuses to TrySync,
 * which lets the service replace its record, or else to the log. Sync ids are filled in late from
 * the database, so each request carries the id that is stored at that time.
 */
#include "events/missioncenter/MissionCenterCommands.h"

#include "events/missioncenter/MissionCenterEventService.h"
#include "foundation/logging/LogManager.h"

namespace game {
STORED_COMMAND(SetMissionCenterStateCommand);

namespace {
// Both sync statuses replace our record. NeedSync is about the current event, while
// NeedEventFullSync may name another one and makes the service choose its event again.
enum Status { Success = 0, Refused = 1, NeedEventFullSync = 2, NeedSync = 3 };

MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}
// Replaces our record with the server's, if the status asks for that.
bool TrySync(int status, const pb::MissionCenterInfoMeta* info, int syncId) {
  // False tells the caller that the status is still to be dealt with, which then means logging it.
  if (status != NeedSync && status != NeedEventFullSync) return false;
  Center().OnSyncNeeded(info, syncId, status == NeedEventFullSync);
  return true;
}
void LogUnexpected(const char* command, int status) {
  // A refusal is an ordinary answer and gets an info line; other statuses that come here are
  // logged as errors.
  if (status == Refused)
    LogManager::LogInfo(LogTag::MissionCenter, "Mission center {0} command failed.", command);
  else
    LogManager::LogError(LogTag::MissionCenter, "Unexpected status in mission center {0} command. Status: {1}", command,
                         status);
}
}  // namespace

// NeedSync is not followed after a join, where it counts as unexpected. Only NeedEventFullSync
// reaches TrySync.
void JoinMissionCenterCommand::OnReply(const Answer& answer) {
  const auto* info = answer.has_infometa() ? &answer.infometa() : nullptr;
  if (answer.status() == Success)
    Center().OnJoined(info, answer.syncid());
  else if (answer.status() == NeedSync || !TrySync(answer.status(), info, answer.syncid()))
    LogUnexpected("join", answer.status());
}

// For an event without a stored row this sends -1.
void GetMissionCenterInfoCommand::FillLate(Request& request) const {
  request.set_syncid(Center().GetMostRecentSyncId(int(request.eventid())));
}
void GetMissionCenterInfoCommand::OnReply(const Answer& answer) {
  const auto* info = answer.has_infometa() ? &answer.infometa() : nullptr;
  if (answer.status() == Success)
    Center().OnInfoReceived(info, answer.syncid());
  else if (!TrySync(answer.status(), info, answer.syncid()))
    LogUnexpected("get info", answer.status());
  // Comes after the handlers, because OnInfoReceived and Store still ask whether the state is
  // overtaken. It is done for every answer, also for a refusal.
  SetMissionCenterStateCommand::SettleOvertaking(_request.eventid());
}

// Describes how the request is stored, down to the fields of each mission. The sync id is left
// out, since FillLate sets it anew. A field added to SendState has to be listed here too if it is
// to outlast a restart.
std::span<const StoredField> SetMissionCenterStateCommand::Fields() const {
  static constexpr auto missionFields = [] {
    using Mission = pb::MissionCenterMissionInfoMeta;
    // Static, because the span that is returned only points at the array.
    static constexpr StoredField fields[] = {{"mission_type", Mission::kMissionTypeFieldNumber},
                                             {"mission_progress", Mission::kMissionProgressFieldNumber},
                                             {"last_claimed_stage", Mission::kLastClaimedStageFieldNumber}};
    return std::span<const StoredField>(fields);
  };
  static constexpr StoredField fields[] = {
      {"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
      {"chest_claim_state", Request::kChestClaimStateFieldNumber},
      {"is_waiting_for_tutorial", Request::kIsWaitingForTutorialFieldNumber},
      {"is_event_finished", Request::kIsEventFinishedFieldNumber},
      {"is_event_blocked", Request::kIsEventBlockedFieldNumber},
      {"is_first_event_consumed", Request::kIsFirstEventConsumedFieldNumber},
      {"is_dependencies_satisfied", Request::kIsDependenciesSatisfiedFieldNumber},
      {"missions_meta", Request::kMissionsFieldNumber, StoredField::Kept, missionFields}};
  return fields;
}
// Sends the newest sync id: a stored command would be refused with its old one.
void SetMissionCenterStateCommand::FillLate(Request& request) const {
  request.set_syncid(Center().GetMostRecentSyncId(int(request.eventid())));
}
// After a success only the new sync id is kept, as our record already holds what was sent. The
// info is there for the sync statuses.
void SetMissionCenterStateCommand::OnReply(const Answer& answer) {
  const auto* info = answer.has_outofsyncinfometa() ? &answer.outofsyncinfometa() : nullptr;
  if (answer.status() == Success)
    Center().OnStateStored(int(_request.eventid()), answer.syncid());
  else if (!TrySync(answer.status(), info, answer.syncid()))
    LogUnexpected("set state", answer.status());
}
}  // namespace game
