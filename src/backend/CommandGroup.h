#pragma once
#include <memory>
#include <vector>

namespace game {
class Command;
enum class ReplyReason;
using CommandList = std::vector<std::shared_ptr<Command>>;

// Commands that go to the server in one request.
struct CommandGroup {
  CommandList Commands;
  // Seconds before each command acts on its answer, counted from the command before it. The last delay also holds for
  // all further commands. Without delays all commands act at once.
  std::vector<float> Delays;
};
}  // namespace game
