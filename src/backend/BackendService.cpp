#include "backend/BackendService.h"

#include "backend/BackendCommandHandler.h"
#include "backend/Command.h"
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
}  // namespace
COMPONENT(BackendService);

std::string BackendService::BaseUri() {
  std::string address = Settings::Section<BackendSettings>("Backend").Address;
  if (!address.empty() && !address.ends_with('/')) address += '/';
  return address;
}

void BackendService::AddToSendQueue(CommandGroup group) {
  if (_currentRequestHandler || !_commandGroups.empty()) return _commandGroups.push_back(std::move(group));
  PerformSend(std::move(group));
}

void BackendService::Update() {
  if (_currentRequestHandler) {
    if (Clock::Instance().RealTime() < _currentRequestHandler->TimeoutTime()) return;
    const auto late = std::exchange(_currentRequestHandler, nullptr);
    late->Cancel();
    late->FailCommands(ReplyReason::InternalTimeout);
  }
  // Who has failed may have sent something new.
  if (_currentRequestHandler || _commandGroups.empty()) return;
  CommandGroup next = std::move(_commandGroups.front());
  _commandGroups.pop_front();
  PerformSend(std::move(next));
}

void BackendService::PerformSend(CommandGroup group) {
  if (group.Commands.empty()) return LogManager::LogWarning(LogTag::Backend, "Empty request arrived and stopped.");
  // Only a player whom the server knows can tell it something.
  if (GeneralDao::Instance().CurrentUserId() != 0) {
    if (InventorySync::TrySkip(group.Commands)) return;
    InventorySync::AddOthers(group.Commands);
    PriorityCommandService::Instance().InsertPriorityCommands(group.Commands);
  }
  _currentRequestHandler = std::make_shared<BackendCommandHandler>(std::move(group), ++_requestNo);
  const auto handler = _currentRequestHandler;  // may end inside the call
  handler->SendRequest();
}

void BackendService::ReplyReceived(const BackendCommandHandler& handler) {
  if (_currentRequestHandler.get() == &handler) _currentRequestHandler = nullptr;
}

void BackendService::ClearSendQueue() {
  // Who is cancelled may send again, and that is not cancelled.
  const auto groups = std::exchange(_commandGroups, {});
  if (const auto current = std::exchange(_currentRequestHandler, nullptr)) {
    current->Cancel();
    current->FailCommands(ReplyReason::Cancelled);
  }
  for (const CommandGroup& group : groups)
    for (const auto& command : group.Commands) command->Fail(ReplyReason::Cancelled);
}

// Everybody who waits for an answer goes as well.
void BackendService::Destroy() {
  if (_currentRequestHandler) _currentRequestHandler->Cancel();
}
}  // namespace game
