#include "backend/BackendCommandHandler.h"

#include <request.pb.h>

#include "backend/BackendService.h"
#include "backend/Command.h"
#include "backend/GameBackendService.h"
#include "backend/PriorityCommandService.h"
#include "backend/ServerNews.h"
#include "backend/commands/SyncFullCommand.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Clock.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/ResetUtils.h"
#include "foundation/logging/LogManager.h"
#include "player/PlayerChange.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum ReplyReason;

namespace {
constexpr double ConnectTimeoutInSeconds = 5;
constexpr int CommandTimeoutLimitInSeconds = 11;
constexpr int RestrictedCountry = 451;

const char* GetCommandApi(int timeoutInSeconds) {
  return timeoutInSeconds > CommandTimeoutLimitInSeconds ? "app/lcommand" : "app/command";
}
// Leaves out the body, because an answer may hold a player's token, and logs are sent to support.
std::string Described(const WebResult& result) {
  return fmt::format("status code: {}, {} bytes, md5: {}", result.Status, result.Body.size(),
                     MD5Utils::Md5Sum(result.Body));
}
// Whether the request itself may be the cause of this status, and not the state that the server is in.
bool IsRefusal(int status) {
  return status >= 400 && status != 408 && status != 429 && !(status >= 502 && status <= 504);
}
}  // namespace

BackendCommandHandler::BackendCommandHandler(CommandGroup group, int requestNo)
    : _commandGroup(std::move(group)), _requestNo(requestNo), _userId(GeneralDao::Instance().CurrentUserId()) {
  for (const auto& command : _commandGroup.Commands)
    _timeoutInSeconds = std::max(_timeoutInSeconds, command->TimeoutInSeconds());
  _timeoutTime = Clock::Instance().RealTime() + _timeoutInSeconds;
}

void BackendCommandHandler::SendRequest() {
  WebRequest request;
  try {
    request.Body = WriteRequest();
  } catch (...) {
    LogManager::LogError(LogTag::Backend, "Exception on preparing request no:{0}. message: {1}, commands: {2}",
                         _requestNo, CaughtText(), GetCommandNames());
    BackendService::Instance().ReplyReceived(*this);
    BackendService::Instance().AskApart(_commandGroup);
    return FailCommands(HttpAborted);
  }
  if (_commandGroup.Commands.empty()) return BackendService::Instance().ReplyReceived(*this);
  request.Method = "POST";
  request.Url = BackendService::BaseUri() + GetCommandApi(_timeoutInSeconds);
  request.Headers = {{"Accept", "application/x-protobuf"}, {"Content-Type", "application/x-protobuf"}};
  request.ConnectTimeout = ConnectTimeoutInSeconds;
  request.Timeout = _timeoutInSeconds;
  request.TakesPacked = true;
  request.SyncFirst = DatabaseHelperService::UserDatabaseLog();
  LogManager::LogInfo(LogTag::Backend, "Request with no:{0} is sent. Commands: {1}", _requestNo, GetCommandNames());
  _request = WebClient::Instance().Send(
      std::move(request), {&BackendService::Instance(), [handler = shared_from_this()](const WebResult& result) {
    handler->OnRequestFinished(result);
  }});
}

std::string BackendCommandHandler::WriteRequest() {
  pb::Request request;
  request.mutable_user()->set_userid(_userId);
  auto& player = UserPropertiesDao::Instance();
  request.mutable_user()->set_token(player.Token());
  request.set_syncid(player.SyncId());
  request.set_deviceid(player.DeviceId());
  // A stored command that cannot be written is left out, so that it does not block all others.
  CommandList& commands = _commandGroup.Commands;
  for (auto next = commands.begin(); next != commands.end();) {
    const auto command = *next;
    command->Id = request.messages_size() + 1;
    try {
      auto message = command->CreateBackendGenericMessage();
      request.add_messages()->Swap(&message);
      ++next;
      continue;
    } catch (...) {
      if (!command->UniqueId) throw;
      LogCaught("stored command");
    }
    next = commands.erase(next);
    command->Fail(HttpAborted);
  }
  return request.SerializeAsString();
}

std::string BackendCommandHandler::GetCommandNames() const {
  std::string names;
  for (const auto& command : _commandGroup.Commands)
    names += fmt::format("{}{}-{}", names.empty() ? "" : ",", command->Id, LogName(command->MessageType()));
  return names;
}

// A phone sleeps in the middle of a frame, which then goes on with the new time. Answers that have come meanwhile are
// read at the start of the next one, so the first frame after the time-out does not count.
bool BackendCommandHandler::IsLate() {
  return std::exchange(_isTimeOver, Clock::Instance().RealTime() >= _timeoutTime);
}
void BackendCommandHandler::Cancel() {
  _cancelled = true;
  if (_request) WebClient::Instance().Abort(_request);
}
void BackendCommandHandler::FailCommands(ReplyReason reason) {
  for (const auto& command : _commandGroup.Commands) command->Fail(reason);
}

void BackendCommandHandler::OnRequestFinished(const WebResult& result) {
  if (_cancelled) return;
  // Whatever the answer says, the next request may start now, even from a command's callback.
  BackendService::Instance().ReplyReceived(*this);
  LogManager::LogInfo(LogTag::Backend, "Request with no:{0} is finished. State: {1}, IsSuccess: {2}", _requestNo,
                      NameOf(result.State), result.IsGood());
  switch (result.State) {
    case WebState::Finished:
      break;
    case WebState::Error:
      LogManager::LogWarning(LogTag::Backend, "Exception: {}", result.Error);
      return FailCommands(HttpError);
    case WebState::Aborted:
      return FailCommands(HttpAborted);
    case WebState::NotConnected:
    case WebState::ConnectionTimedOut:
      return FailCommands(HttpConnectionTimeout);
    case WebState::TimedOut:
      return FailCommands(HttpTimeout);
  }
  if (result.Status == RestrictedCountry) {
    LogManager::LogError(LogTag::Backend, "Restricted country detected, will show restriction popup!");
    ServerNews::Instance().CountryRestricted();
    ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, FailWhenOffered(shared_from_this()));
    return;
  }
  if (result.IsGood()) return ProcessHTTPResponse(result);
  LogManager::LogError(LogTag::Backend, "Command response failed! {}", Described(result));
  RequestRefused(IsRefusal(result.Status));
}

// While the player can do nothing, no command ends. When he is back, features must not wait for an answer any longer. A
// login fails at once, because only the next one can bring him back.
Routine BackendCommandHandler::FailWhenOffered(std::shared_ptr<BackendCommandHandler> handler) {
  while (handler->_userId != 0 && KeyPrefsUtils::IsCountryRestricted()) co_await NextFrame();
  handler->FailCommands(Cancelled);
}

void BackendCommandHandler::RequestRefused(bool mayBeOurFault) {
  // This comes first, because some commands are sent again as soon as they fail.
  if (mayBeOurFault) {
    PriorityCommandService::Instance().OnRequestRefused(_commandGroup.Commands);
    BackendService::Instance().AskApart(_commandGroup);
  }
  FailCommands(UnsuccessfulReplyError);
}

void BackendCommandHandler::ProcessHTTPResponse(const WebResult& result) {
  const auto response = ParseMessage<pb::Response>(result.Body);
  // An empty body would parse as a success without any messages.
  if (!response || result.Body.empty()) {
    LogManager::LogError(LogTag::Backend, "Reply message parse error! {}", Described(result));
    return FailCommands(UnsuccessfulReplyError);
  }
  switch (response->resultcode()) {
    case pb::RESULT_SUCCESS:
      // The sync id of a full sync is stored only together with the state that belongs to it (SuccessCommand).
      if (response->syncid() >= 0 && !SyncFullCommand::IsIn(_commandGroup))
        UserPropertiesDao::Instance().SyncId.Set(response->syncid());
      return SuccessCommands(*response);
    case pb::RESULT_NO_SUCH_USER:
    case pb::RESULT_INVALID_TOKEN:
      return AuthenticationFailure();
    case pb::RESULT_OUT_OF_SYNC:
      FailCommands(FullSyncRequired);
      return FullSyncNeeded(response->syncid());
    case pb::RESULT_DELETED_USER:
      return PlayerDeleted();
    default:
      LogManager::LogError(LogTag::Debug, "Unexpected result code {0}", LogName(response->resultcode()));
      return RequestRefused(response->resultcode() == pb::RESULT_FAIL_GENERIC ||
                            response->resultcode() == pb::RESULT_FAIL_PARSE_ERROR);
  }
}

void BackendCommandHandler::SuccessCommands(const pb::Response& response) {
  if (!_commandGroup.Delays.empty()) {
    ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope,
                                        SuccessCommandsAsync(shared_from_this(), response));
    return;
  }
  // The ping beside a full sync may ask for another one, which has to tell what this one brings.
  LockHold waiting;
  if (SyncFullCommand::IsIn(_commandGroup)) waiting = BackendService::Instance().HoldQueue();
  for (size_t i = 0; i < _commandGroup.Commands.size(); ++i) SuccessCommand(response, i);
  TellStoredCommands();
}
void BackendCommandHandler::TellStoredCommands() const {
  if (auto* stored = PriorityCommandService::Find()) stored->OnRequestAccepted(_commandGroup.Commands);
}

Routine BackendCommandHandler::SuccessCommandsAsync(std::shared_ptr<BackendCommandHandler> handler,
                                                    pb::Response response) {
  const LockHold waiting = BackendService::Instance().HoldQueue();  // nothing overtakes an answer that has yet to act
  const CommandGroup& group = handler->_commandGroup;
  double last = Clock::Instance().RealTime();
  for (size_t i = 0; i < group.Commands.size(); ++i) {
    const double delay = group.Delays[std::min(i, group.Delays.size() - 1)];
    while (Clock::Instance().RealTime() < last + delay) co_await NextFrame();
    handler->SuccessCommand(response, i);
    last = Clock::Instance().RealTime();
  }
  handler->TellStoredCommands();
}

void BackendCommandHandler::SuccessCommand(const pb::Response& response, size_t index) {
  Command& command = *_commandGroup.Commands[index];
  const auto isAnothers = [&](pb::MessageTypes type) {
    return type != command.ReplyType() && std::ranges::any_of(_commandGroup.Commands, [type](const auto& other) {
      return other->ReplyType() == type;
    });
  };
  bool isFound = false, isRead = false, isAnswered = false;
  for (const pb::GenericMessage& reply : response.messages()) {
    if (reply.id() != int(index + 1)) continue;
    isAnswered = true;
    if (isAnothers(reply.type())) continue;
    isFound = true;
    isRead |= command.PopulateReply(reply.data());
  }
  const std::string type = LogName(command.MessageType());
  if (!isFound)
    LogManager::LogError(LogTag::Backend, "Reply couldn't be found in response! Request no: {0}, type: {1}", _requestNo,
                         type);
  if (command.IsCancelled())
    return LogManager::LogWarning(LogTag::Backend, "Command is cancelled. Id: {0}, Type: {1}", index + 1, type);
  if (isAnswered && !isRead) return command.Fail(UnsuccessfulReplyError);
  if (!command.CheckBounds()) return command.Fail(BoundError);
  Guarded("acceptance of " + type, [&] { command.OnAccepted(); });
  // The server has accepted the request, so a stored command is not sent again. But a command without an answer fails.
  if (!isAnswered) return command.Fail(UnsuccessfulReplyError);
  const auto succeed = [&] { Guarded("success of " + type, [&] { command.OnSuccess(); }); };
  if (command.MessageType() != pb::SYNC_FULL_MSG) return succeed();
  // In one write: if the game were killed in between, the old state would have the new sync id, and pass for the
  // server's.
  auto& player = UserPropertiesDao::Instance();
  player.Write([&] {
    if (response.syncid() >= 0) player.SyncId.Set(response.syncid());
    succeed();
  });
}

void BackendCommandHandler::FullSyncNeeded(int backendSyncId) {
  LogManager::LogWarning(LogTag::Backend, "Full sync needed! Client Sync Id: {0} Backend Sync Id: {1}",
                         UserPropertiesDao::Instance().SyncId(), backendSyncId);
  GameBackendService::Instance().OnOutOfSync(SyncFullCommand::IsIn(_commandGroup));
}

// Other players on this device keep their data. If there are none, everything is deleted.
void BackendCommandHandler::PlayerDeleted() {
  if (_userId != GeneralDao::Instance().CurrentUserId()) return FailCommands(Cancelled);
  if (!PlayerChange::LeaveDeleted()) return ResetUtils::WipeProgress();
  FailCommands(Cancelled);
  GameBackendService::Instance().ClearActiveCommands();
  if (PlayerChange::IsStored()) ScopeManager::Instance().WaitAndRestart();
}
void BackendCommandHandler::AuthenticationFailure() {
  LogManager::LogError(LogTag::Backend, "The server does not accept user {0}", _userId);
  if (_userId == 0) return FailCommands(UnsuccessfulReplyError);  // no player to forget: the login is tried again
  // At the next login the server gives this player back only to a device id that it knows.
  const std::string deviceId = UserPropertiesDao::Instance().DeviceId();
  const bool hadAccount = PlayerChange::HasAccount();
  UserService::SetUser(0, "");
  UserPropertiesDao::Instance().SetDeviceId(deviceId);
  FailCommands(Cancelled);
  GameBackendService::Instance().ClearActiveCommands();
  ServerNews::Instance().PlayerRefused(hadAccount);
  GameBackendService::Instance().Ping();
}
}  // namespace game
