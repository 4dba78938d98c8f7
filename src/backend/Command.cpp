#include "backend/Command.h"

#include "database/dao/GeneralDao.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "system/FocusService.h"

namespace game {
Command::Command(CommandRules rules)
    : _rules(rules),
      _boundUserId(GeneralDao::Instance().CurrentUserId()),
      _boundFocusCounter(FocusService::Instance().FocusCounter()),
      _boundScopeId(ScopeManager::Instance().GetScopeId(rules.ScopeIdBound)) {}

pb::GenericMessage Command::CreateBackendGenericMessage() {
  pb::GenericMessage message;
  message.set_id(Id);
  message.set_type(MessageType());
  message.set_version(Constants::GameVersion().ToString());
  message.set_data(CreateBackendMessage());
  return message;
}

bool Command::CheckBounds() const {
  if (const int64_t userId = GeneralDao::Instance().CurrentUserId(); _rules.UserIdBound && _boundUserId != userId) {
    LogManager::LogWarning(LogTag::Backend,
                           "Bound check failed, user changed. Expected user ID: {0} - Current user ID: {1}",
                           _boundUserId, userId);
    return false;
  }
  if (const int counter = FocusService::Instance().FocusCounter();
      _rules.FocusCounterBound && _boundFocusCounter != counter) {
    LogManager::LogWarning(
        LogTag::Backend,
        "Bound check failed, focus counter changed. Expected focus counter: {0} - Current focus counter: {1}",
        _boundFocusCounter, counter);
    return false;
  }
  const int scopeId = ScopeManager::Instance().GetScopeId(_rules.ScopeIdBound);
  if (scopeId != ScopeManager::ScopeIdNotExist && scopeId == _boundScopeId) return true;
  LogManager::LogWarning(
      LogTag::Backend,
      "Bound check failed, scope changed. Target scope: {0} - Expected scope ID: {1} - Current scope ID: {2}",
      EnumText(_rules.ScopeIdBound), _boundScopeId, scopeId);
  return false;
}

void Command::OnSuccess() {
  LogManager::LogInfo(LogTag::Backend, "Command succeeded: {0} Id:{1}", LogName(MessageType()), Id);
  PerformSuccessOperation();
}

void Command::Fail(ReplyReason reason) {
  using enum ReplyReason;
  const bool isError = reason == UnsuccessfulReplyError || reason == HttpAborted || reason == HttpDefaultError;
  LogManager::Log(
      isError ? LogLevel::Error : LogLevel::Warning, LogTag::Backend,
      fmt::format("Command failed: {0}, Id:{1}, Reason: {2}", LogName(MessageType()), Id, EnumText(reason)));
  // An exception in OnFailure must not keep the other commands from hearing of their failure.
  Guarded("failure of " + LogName(MessageType()), [&] { OnFailure(reason); });
}
}  // namespace game
