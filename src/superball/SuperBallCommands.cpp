/*
 * Exchanges the super ball state with the server through three commands: one joins, one asks and
 * one tells. Their answers end in SuperBallService, which also supplies the latest sync ID for
 * asking and telling.
 */
#include "superball/SuperBallCommands.h"

#include "foundation/logging/LogManager.h"
#include "superball/SuperBallService.h"

namespace game {
STORED_COMMAND(SetSuperBallStateCommand);

namespace {
constexpr int Success = 0, MetaSyncNeeded = 1, NotJoined = 2;

// Returns false if the answer says anything else.
bool TakeState(const auto& answer) {
  // On success only the sync ID is new. If a sync is needed, the server's state is handed over
  // along with the ID; without a state that answer counts as invalid.
  auto& service = SuperBallService::Instance();
  if (answer.status() == Success)
    service.OnMetaReceived(answer.syncid());
  else if (answer.status() == MetaSyncNeeded && answer.has_superballstate())
    service.OnMetaSyncNeeded(answer.superballstate(), answer.syncid());
  else
    return false;
  return true;
}
}  // namespace

// An answer without a state changes nothing.
void JoinSuperBallCommand::OnReply(const Answer& answer) {
  if (answer.has_superballstate())
    SuperBallService::Instance().OnJoinSuccessReceived(answer.superballstate(), answer.syncid());
}

void GetSuperBallCommand::FillLate(Request& request) const {
  request.set_syncid(SuperBallService::Instance().GetMostRecentSyncId());
}
void GetSuperBallCommand::OnReply(const Answer& answer) {
  if (TakeState(answer)) return;
  // Only a log entry here, whereas the command that sets the state reports the same status as an
  // error.
  if (answer.status() == NotJoined)
    return LogManager::LogInfo(LogTag::SuperBall, "Not joined state is not expected {0}", answer.status());
  LogManager::LogError(LogTag::SuperBall, "Invalid set super ball state response status {0}", answer.status());
}

std::span<const StoredField> SetSuperBallStateCommand::Fields() const {
  using State = pb::SuperBallState;
  // Static, because the returned span points into it. The names are those of the stored text, so a
  // command that was stored under another name would not find its value again.
  static constexpr StoredField fields[] = {
      {"progress", State::kProgressFieldNumber},
      {"activation_count", State::kActivationCountFieldNumber},
      {"is_waiting_for_tutorial", State::kIsWaitingForTutorialFieldNumber},
      {"is_waiting_for_finger_tutorial", State::kIsWaitingForFingerTutorialFieldNumber},
      {"active_level_streak", State::kActiveLevelStreakFieldNumber},
      {"dynamic_level_streak", State::kDynamicLevelStreakFieldNumber}};
  return fields;
}
std::string SetSuperBallStateCommand::Serialize() const {
  return StoredForm::Write(_request.superballstate(), Fields());
}
bool SetSuperBallStateCommand::Deserialize(const std::string& json) {
  return StoredForm::Read(json, Fields(), *_request.mutable_superballstate());
}

void SetSuperBallStateCommand::FillLate(Request& request) const {
  // The ID is not among the stored fields, so a command read back from storage also gets it from
  // the service.
  request.set_syncid(SuperBallService::Instance().GetMostRecentSyncId());
}
void SetSuperBallStateCommand::OnReply(const Answer& answer) {
  if (TakeState(answer)) return;
  if (answer.status() == NotJoined)
    return LogManager::ReportError(LogTag::SuperBall, "Not joined state is not expected {0}", answer.status());
  LogManager::LogError(LogTag::SuperBall, "Invalid set super ball state response status {0}", answer.status());
}
}  // namespace game
