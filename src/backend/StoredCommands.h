#pragma once
#include <memory>

namespace game {
class PriorityCommand;
enum class PriorityCommandType;

// An empty command of that type, to be filled from its stored form. Null where no command has the number.
std::shared_ptr<PriorityCommand> MakeStoredCommand(PriorityCommandType type);

int RegisterStoredCommand(PriorityCommandType type, std::shared_ptr<PriorityCommand> (*make)());

// Stands once in the source file of each stored command: STORED_COMMAND(SetMergeStateCommand)
#define STORED_COMMAND(Class)                                              \
  [[maybe_unused]] static const int Stored##Class = RegisterStoredCommand( \
      Class::StoredAs, []() -> std::shared_ptr<PriorityCommand> { return std::make_shared<Class>(); })
}  // namespace game
