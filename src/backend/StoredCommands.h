#pragma once
#include <memory>

namespace game {
class PriorityCommand;
enum class PriorityCommandType;

// An empty command of that type, to be filled from its stored form. Null where no command has the number.
std::shared_ptr<PriorityCommand> MakeStoredCommand(PriorityCommandType type);
}  // namespace game
