#include "backend/BackendService.h"

#include "backend/BackendCommandHandler.h"
#include "backend/Command.h"
#include "backend/PriorityCommand.h"
#include "backend/PriorityCommandService.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "player/InventorySync.h"

namespace game {
namespace {
struct BackendSettings : Record {
  std::string Address;
  FIELDS(Record, Address)
};

bool IsQuestion(const std::shared_ptr<Command>& command) {
  // A stored command changes something, whatever its name says.
  return pb::MessageTypes_Name(command->MessageType()).starts_with("GET_") &&
         !dynamic_cast<const PriorityCommand*>(command.get());
}
bool MayTravelWithOthers(const CommandGroup& group) {
  return !group.IsAskedApart && std::ranges::all_of(group.Commands, IsQuestion);
}
}  // namespace
COMPONENT(BackendService);

std::string BackendService::BaseUri() {
  return Settings::WithSlash(Settings::Section<BackendSettings>("Backend").Address);
}

void BackendService::AddToSendQueue(CommandGroup group) {
  if (_currentRequestHandler || _queueLock.IsLocked() || !_commandGroups.empty())
    return _commandGroups.push_back(std::move(group));
  PerformSend(std::move(group));
}

void BackendService::Update() {
  if (_currentRequestHandler) {
    if (!_currentRequestHandler->IsLate()) return;
    const auto late = std::exchange(_currentRequestHandler, nullptr);
    late->Cancel();
    late->FailCommands(ReplyReason::InternalTimeout);
  }
  // A failed command may have sent another one from its callback.
  if (_currentRequestHandler || _queueLock.IsLocked() || _commandGroups.empty()) return;
  PerformSend(TakeNext());
}

// Each home screen asks a dozen questions. If they travelled one by one over a slow line, what the player does next would
// wait behind them for minutes.
CommandGroup BackendService::TakeNext() {
  const auto first = _commandGroups.begin();
  const auto end = std::max(first + 1, std::ranges::find_if_not(_commandGroups, MayTravelWithOthers));
  std::vector<CommandGroup> groups;
  std::move(first, end, std::back_inserter(groups));
  _commandGroups.erase(first, end);
  if (groups.size() == 1) return std::move(groups.front());
  CommandGroup together{.Commands = {}, .Delays = OneEachFrame};
  for (const CommandGroup& group : groups)
    together.Commands.insert(together.Commands.end(), group.Commands.begin(), group.Commands.end());
  together.Parts = std::move(groups);
  return together;
}
void BackendService::AskApart(CommandGroup& failed) {
  for (CommandGroup& group : std::exchange(failed.Parts, {}) | std::views::reverse) {
    failed.Commands.resize(failed.Commands.size() - group.Commands.size());  // what was added stands in front of them
    group.IsAskedApart = true;
    _commandGroups.push_front(std::move(group));
  }
}

void BackendService::PerformSend(CommandGroup group) {
  if (group.Commands.empty()) return LogManager::LogWarning(LogTag::Backend, "Empty request arrived and stopped.");
  // While the server does not know the player, only the login is sent.
  if (GeneralDao::Instance().CurrentUserId() != 0) {
    if (InventorySync::TrySkip(group.Commands)) return;
    InventorySync::AddOthers(group.Commands);
    PriorityCommandService::Instance().InsertPriorityCommands(group.Commands);
  }
  _currentRequestHandler = std::make_shared<BackendCommandHandler>(std::move(group), ++_requestNo);
  const auto handler = _currentRequestHandler;  // keeps it alive if it ends inside the call
  handler->SendRequest();
}

void BackendService::ReplyReceived(const BackendCommandHandler& handler) {
  if (_currentRequestHandler.get() == &handler) _currentRequestHandler = nullptr;
}

void BackendService::ClearSendQueue() {
  // The queue is emptied first, because a cancelled command may send another one from its callback, which must stay.
  const auto groups = std::exchange(_commandGroups, {});
  if (const auto current = std::exchange(_currentRequestHandler, nullptr)) {
    current->Cancel();
    current->FailCommands(ReplyReason::Cancelled);
  }
  for (const CommandGroup& group : groups)
    for (const auto& command : group.Commands) command->Fail(ReplyReason::Cancelled);
}

// No command fails here, because everything that waits for an answer is destroyed as well.
void BackendService::Destroy() {
  if (_currentRequestHandler) _currentRequestHandler->Cancel();
}
}  // namespace game
