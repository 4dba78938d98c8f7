#include "backend/StoredCommands.h"

#include "backend/commands/SetDevicePerformanceCommand.h"
#include "backend/commands/SyncTosAcceptedTimeCommand.h"

namespace game {
namespace {
template <class T>
std::shared_ptr<PriorityCommand> Make() {
  return std::make_shared<T>();
}
}  // namespace

std::shared_ptr<PriorityCommand> MakeStoredCommand(PriorityCommandType type) {
  switch (type) {
    using enum PriorityCommandType;
    case SyncTosAcceptedTimeCommand:
      return Make<game::SyncTosAcceptedTimeCommand>();
    case SetDevicePerformanceCommand:
      return Make<game::SetDevicePerformanceCommand>();
    default:
      return nullptr;
  }
}
}  // namespace game
