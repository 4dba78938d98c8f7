#include "backend/GameBackendService.h"

#include "analytics/AnalyticsCommonDataService.h"
#include "backend/BackendService.h"
#include "backend/Command.h"
#include "backend/HomeCommands.h"
#include "backend/PriorityCommandService.h"
#include "backend/commands/LoginCommand.h"
#include "backend/commands/PingCommand.h"
#include "backend/commands/SyncFullCommand.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
constexpr double LoginRequestInterval = 60, LoginCheckInterval = 1;
constexpr double LoginPauseAfterSuccess = 5;
constexpr double LongestSyncPause = 60;

bool IsUserKnown() {
  return GeneralDao::Instance().CurrentUserId() != 0;
}
}  // namespace

void GameBackendService::Initialize() {
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) {
    if (focused) TrySendFocusInCommands();
  }});
}

bool GameBackendService::IsThereServer() {
  return NetworkUtils::IsThereConnection() && !BackendService::BaseUri().empty();
}

void GameBackendService::Send(std::shared_ptr<Command> command) {
  Send(CommandList{std::move(command)});
}

void GameBackendService::Send(CommandList commands, std::vector<float> delays) {
  if (std::erase(commands, nullptr))
    LogManager::ReportError(LogTag::Backend, "Null command in command group. So skip it.");
  for (const auto& command : commands) command->OnBeforeSend();
  if (!IsThereServer()) {
    LogManager::LogWarning(
        LogTag::Backend, "{}. So fail commands.",
        NetworkUtils::IsThereConnection() ? "There is no game server" : "Engine informs no internet");
    for (const auto& command : commands) command->Fail(ReplyReason::NoConnection);
    return;
  }
  const auto waits = [](const auto& command) {
    return command->UniqueId && PriorityCommandService::Instance().IsPaying(*command);
  };
  if (std::erase_if(commands, waits) && commands.empty()) return;
  CommandGroup group{std::move(commands), std::move(delays)};
  if (IsUserKnown()) return BackendService::Instance().AddToSendQueue(std::move(group));
  _waitingCommandGroups.push_back(std::move(group));
  if (!_waitAndSendTask.IsRunning())
    _waitAndSendTask = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, WaitAndSend());
}

Routine GameBackendService::WaitAndSend() {
  // By this id the server recognises a player who has lost his data.
  const auto isDeviceKnown = [] { return AnalyticsCommonDataService::Instance().DeviceId().has_value(); };
  if (!isDeviceKnown()) co_await Until(isDeviceKnown);
  while (!IsUserKnown()) {
    CheckAndSendLoginMessage();
    co_await Seconds(LoginCheckInterval);
  }
  SendWaitingGroups();
}
void GameBackendService::SendWaitingGroups() {
  for (CommandGroup& group : std::exchange(_waitingCommandGroups, {})) {
    // If the server has recognised a player who has played here before, the login has opened his old data. Stored
    // commands (PriorityCommand) are then stored a second time, in that data.
    for (const auto& command : group.Commands) command->OnBeforeSend();
    BackendService::Instance().AddToSendQueue(std::move(group));
  }
}

void GameBackendService::CheckAndSendLoginMessage() {
  const double now = Clock::Instance().GameTime();
  if (now < _nextLoginTryTime || _loginMessage) return;
  _nextLoginTryTime = now + LoginRequestInterval;
  _loginMessage = std::make_shared<LoginCommand>();
  BackendService::Instance().AddToSendQueue({{_loginMessage}, {}});
}

// The server may refuse a player soon after his login, and until the next one he plays as a newcomer. So that one may
// follow soon, but only once a minute, in case the server refuses everybody.
void GameBackendService::OnLoggedIn() {
  _loginMessage = nullptr;
  const double now = Clock::Instance().GameTime();
  if (now < _nextEarlyLoginTime) return;
  _nextEarlyLoginTime = now + LoginRequestInterval;
  _nextLoginTryTime = now + LoginPauseAfterSuccess;
}

void GameBackendService::Ping() {
  Send(std::make_shared<PingCommand>());
}

void GameBackendService::RequestFullSync(Callback<> onScopeCreated) {
  CommandList commands;
  if (IsPingNeeded) commands.push_back(std::make_shared<PingCommand>());
  commands.push_back(std::make_shared<SyncFullCommand>(std::move(onScopeCreated)));
  Send(std::move(commands));
}

// If the server answers even a full sync like this, each further one waits longer, so that it is not asked without
// pause.
void GameBackendService::OnOutOfSync(bool afterFullSync) {
  // A full sync that waits for its turn will bring the state.
  if (std::ranges::any_of(BackendService::Instance().GetMessageQueue(), SyncFullCommand::IsIn)) return;
  ClearActiveCommands();
  if (_fullSyncTask.IsRunning()) return;
  _fullSyncPause = afterFullSync ? std::clamp(_fullSyncPause * 2, 1.0, LongestSyncPause) : 0;
  _fullSyncTask = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, WaitAndSyncFull());
}
Routine GameBackendService::WaitAndSyncFull() {
  if (_fullSyncPause > 0) co_await RealSeconds(_fullSyncPause);
  RequestFullSync();
}

void GameBackendService::ClearActiveCommands() {
  _waitAndSendTask.Destroy();
  _loginMessage = nullptr;
  BackendService::Instance().ClearSendQueue();
  // The login may have succeeded since WaitAndSend last looked.
  if (IsUserKnown()) SendWaitingGroups();
}

void GameBackendService::TrySendFocusInCommands() {
  IsPingNeeded = true;
  Ping();
  CommandList commands;
  for (const FocusInCommands& feature : Listed<FocusInCommands>::All())
    Guarded("commands of the game's return", [&] { feature.Add(commands); });
  if (!commands.empty()) Send(std::move(commands));
}
}  // namespace game
