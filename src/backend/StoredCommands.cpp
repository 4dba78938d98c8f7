#include "backend/StoredCommands.h"

#include <map>

namespace game {
// Filled before main() begins, and never changed afterwards.
static std::map<PriorityCommandType, std::shared_ptr<PriorityCommand> (*)()>& Makers() {
  static std::map<PriorityCommandType, std::shared_ptr<PriorityCommand> (*)()> makers;
  return makers;
}
int RegisterStoredCommand(PriorityCommandType type, std::shared_ptr<PriorityCommand> (*make)()) {
  Makers()[type] = make;
  return 0;
}
std::shared_ptr<PriorityCommand> MakeStoredCommand(PriorityCommandType type) {
  const auto found = Makers().find(type);
  return found == Makers().end() ? nullptr : found->second();
}
}  // namespace game
