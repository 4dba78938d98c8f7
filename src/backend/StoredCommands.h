#pragma once
#include <memory>

#include "foundation/containers/Listed.h"

namespace game {
class PriorityCommand;
enum class PriorityCommandType;

// A kind of command that is stored until the server has it.
struct StoredCommand {
  PriorityCommandType At;
  std::shared_ptr<PriorityCommand> (*Make)();  // empty, to be filled from its stored form
};
// To be written once in the command's source file: STORED_COMMAND(SetMergeStateCommand)
#define STORED_COMMAND(Class)                                                                         \
  static const Listed<StoredCommand> Stored##Class {                                                  \
    {                                                                                                 \
      Class::StoredAs, []() -> std::shared_ptr<PriorityCommand> { return std::make_shared<Class>(); } \
    }                                                                                                 \
  }

// Null if no command has this number.
std::shared_ptr<PriorityCommand> MakeStoredCommand(PriorityCommandType type);
}  // namespace game
