#include "backend/StoredCommands.h"

namespace game {
std::shared_ptr<PriorityCommand> MakeStoredCommand(PriorityCommandType type) {
  const auto& all = Listed<StoredCommand>::All();
  const auto found = std::ranges::find(all, type, &StoredCommand::At);
  return found == all.end() ? nullptr : found->Make();
}
}  // namespace game
