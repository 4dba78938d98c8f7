/*
 * Tells the server about the star race and hands its answers to the race service. The constructors
 * fill the requests with what is known at once; FillLate adds what may have changed since, such as
 * the sync id. Every OnReply goes through Take, which looks up the status in the list of that
 * command, logs its text and passes on the record with the kind of change. SetRiriDudaStateCommand
 * also reports when a claim is over.
 */
#include "events/ririduda/RiriDudaCommands.h"

#include "events/EventQuestion.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/logging/LogManager.h"
#include "player/TimeService.h"

namespace game {
STORED_COMMAND(JoinRiriDudaCommand);
STORED_COMMAND(JoinRiriDudaStageCommand);
STORED_COMMAND(SetRiriDudaStateCommand);

namespace {
using enum RiriDudaReply::Change;

// What the status of an answer means. The lists below are indexed by it; a status beyond their end means nothing.
struct Meaning {
  LogLevel Level;
  const char* Text;
  std::optional<RiriDudaReply::Change> Change = {};  // without it, the answer brings no record
};
// The position of an entry is its status number, so entries must not be moved or left out. Here
// status 2 logs a warning and passes the record on as SyncAll.
const Meaning Info[] = {{LogLevel::Info, "Star race info reply received", Usual},
                        {LogLevel::Info, "Get star race info response: EventNotJoined"},
                        {LogLevel::Warning, "Get star race info failed. Need sync...", SyncAll},
                        {LogLevel::Warning, "Get star race info failed. Need full event sync...", FullEventSync}};
const Meaning Join[] = {{LogLevel::Info, "User joined star race event.", Usual},
                        {LogLevel::Info, "User joined star race first time.", SyncAll},
                        {LogLevel::Info, "User already joined star race. Probable app reinstall", Usual},
                        {LogLevel::Warning, "Join star race failed. Need sync...", Usual}};
const Meaning JoinStage[] = {{LogLevel::Info, "User joined star race stage.", Usual},
                             {LogLevel::Error, "Unexpected star race backend status: EventNotJoined"},
                             {LogLevel::Info, "User already joined star race stage. Probable app reinstall", Usual},
                             {LogLevel::Warning, "Join star race failed. Need sync...", SyncAll},
                             {LogLevel::Error, "Unexpected star race backend status: MatchmakingError"},
                             {LogLevel::Error, "User tried to join star race when event is not active"},
                             {LogLevel::Warning, "Join star race failed. Need event full sync...", FullEventSync}};
const Meaning SetState[] = {{LogLevel::Info, "Set star race state reply received", Usual},
                            {LogLevel::Error, "Unexpected star race backend status: EventNotJoined"},
                            {LogLevel::Warning, "Set star race state failed. Need sync...", SyncAll},
                            {LogLevel::Warning, "Set star race state failed. Need event full sync...", FullEventSync}};

// The caller puts what it knows into `reply`, and `Is` is added here from the list. The race
// service hears nothing if the status is unknown, if its entry has no change, or if the answer has
// no record. Status 1 of Info, for example, is just logged.
void Take(std::span<const Meaning> meanings, int status, const pb::RiriDudaInfoMeta* info, RiriDudaReply reply) {
  if (status < 0 || size_t(status) >= meanings.size()) return;
  const auto& [level, text, change] = meanings[size_t(status)];
  LogManager::Log(level, LogTag::RiriDuda, text);
  if (!change) return;
  if (!info) return LogManager::LogInfo(LogTag::RiriDuda, "Received null meta from backend. Ignoring meta data.");
  reply.Is = *change;
  RiriDudaEventService::Instance().OnMetaReceived(*info, reply);
}
// Null lets Take tell a missing record from one full of zeros. The pointer leads into the answer
// and must not outlive it.
const pb::RiriDudaInfoMeta* InfoOf(const auto& answer) {
  return answer.has_riridudainfo() ? &answer.riridudainfo() : nullptr;
}
// -1 stands for an event without a stored record.
int SyncIdOf(int64_t eventId) {
  const auto meta = RiriDudaMetaDao::Instance().FindByPrimaryKey(int(eventId));
  return meta ? meta->SyncId : -1;
}
}  // namespace

void GetRiriDudaInfoCommand::FillLate(Request& request) const {
  // Looked up in the stored record here, not in the constructor, so that it is the newest one.
  request.set_syncid(SyncIdOf(request.eventid()));
}
void GetRiriDudaInfoCommand::OnReply(const Answer& answer) {
  // The record has another field name in this answer, so InfoOf does not fit.
  Take(Info, answer.status(), answer.has_riridudainfometa() ? &answer.riridudainfometa() : nullptr,
       {.SyncId = answer.syncid()});
}

std::span<const StoredField> JoinRiriDudaCommand::Fields() const {
  // Static, because the returned span still points at the array after the method has ended.
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity}};
  return fields;
}
void JoinRiriDudaCommand::OnReply(const Answer& answer) {
  Take(Join, answer.status(), InfoOf(answer), {.To = RiriDudaReply::Join, .SyncId = answer.syncid()});
}

// Both times are in seconds, since FillLate compares the start with a clock in seconds.
JoinRiriDudaStageCommand::JoinRiriDudaStageCommand(int eventId, int tryCount, int stage, int startLevel,
                                                   int64_t startTime, int64_t endTime) {
  _request.set_eventid(eventId);
  _request.set_trycount(tryCount);
  _request.set_stage(stage);
  _request.set_stagestartlevel(startLevel);
  _request.set_stagestarttime(startTime);
  _request.set_stageendtime(endTime);
}
std::span<const StoredField> JoinRiriDudaStageCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"try_count", Request::kTryCountFieldNumber},
                                           {"stage", Request::kStageFieldNumber},
                                           {"start_level", Request::kStageStartLevelFieldNumber},
                                           {"star_time", Request::kStageStartTimeFieldNumber},
                                           {"end_time", Request::kStageEndTimeFieldNumber}};
  return fields;
}
// A command that had to wait for the network begins the stage now. Otherwise the player could lose a race that was over
// before he heard of it.
void JoinRiriDudaStageCommand::FillLate(Request& request) const {
  // The time service may not be there yet, since the game sends what is left of its last run as soon as it starts.
  const int64_t late = TimeService::GetCurrentDateTimeInMilliseconds() / 1000 - request.stagestarttime();
  request.set_syncid(SyncIdOf(request.eventid()));
  if (late <= TimeoutInSeconds()) return;
  // Both ends move by the same amount, so the stage keeps its length. With a timeout of 10, a
  // stage from 1000 to 4600 that is sent at 1500 is 500 late and becomes 1500 to 5100.
  request.set_stagestarttime(request.stagestarttime() + late);
  request.set_stageendtime(request.stageendtime() + late);
}
void JoinRiriDudaStageCommand::OnReply(const Answer& answer) {
  Take(JoinStage, answer.status(), InfoOf(answer), {.To = RiriDudaReply::StageJoin, .SyncId = answer.syncid()});
}

SetRiriDudaStateCommand::SetRiriDudaStateCommand(const RiriDudaMetaEntity& meta, RaceStatus status) {
  _request.set_eventid(meta.Id);
  _request.set_trycount(meta.TryCount);
  _request.set_stage(meta.Stage);
  _request.set_progress(meta.Progress);
  // The number is the position in the enum: Win 0, Lose 1, Playing 2. Another order would change
  // the meaning of what is sent and of commands already stored.
  _request.set_racestatus(int(status));
  _request.set_wincount(meta.WinCount);
  _request.set_isstagefinished(meta.IsStageFinished);
  _request.set_iswaitingfortutorial(meta.IsWaitingForTutorial);
}
std::span<const StoredField> SetRiriDudaStateCommand::Fields() const {
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"try_count", Request::kTryCountFieldNumber},
                                           {"stage", Request::kStageFieldNumber},
                                           {"progress", Request::kProgressFieldNumber},
                                           {"race_status", Request::kRaceStatusFieldNumber},
                                           {"win_count", Request::kWinCountFieldNumber},
                                           {"is_stage_finished", Request::kIsStageFinishedFieldNumber},
                                           {"is_waiting_for_tutorial", Request::kIsWaitingForTutorialFieldNumber}};
  return fields;
}
void SetRiriDudaStateCommand::FillLate(Request& request) const {
  request.set_syncid(SyncIdOf(request.eventid()));
}
void SetRiriDudaStateCommand::OnReply(const Answer& answer) {
  // The position of EventNotJoined in SetState; the two must agree.
  constexpr int notJoined = 1;
  // Taken from the request, whose fields are stored, so it also holds for a command from an
  // earlier run.
  const bool isPlaying = _request.racestatus() == int(RaceStatus::Playing);
  Take(SetState, answer.status(), InfoOf(answer),
       {.To = isPlaying ? RiriDudaReply::Info : RiriDudaReply::Result, .SyncId = answer.syncid()});
  // Runs for every status, even one that Take ignores, because any answer shows that the server
  // has the command. The event and the win count tell which claim is meant.
  RiriDudaEventService::OnClaimEnded(_request.eventid(), _request.wincount());
  if (answer.status() == notJoined) RiriDudaEventService::Instance().OnNotJoined(_request.eventid());
}
// The command is sent again, but the server may have received it already.
void SetRiriDudaStateCommand::OnFailure(ReplyReason reason) {
  // OnReply may report the same claim again later, with the same numbers, when the repeated
  // command is answered.
  if (MayHaveArrived(*this, reason)) RiriDudaEventService::OnClaimEnded(_request.eventid(), _request.wincount());
}
}  // namespace game
