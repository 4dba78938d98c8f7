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

  // Kept by BackendService for questions that travel together: the groups in which they were handed over.
  std::vector<CommandGroup> Parts = {};
  // These questions were refused together with others, and now travel without them.
  bool IsAskedApart = false;
};
// Delays with which one command of the group acts in each frame, so that the screen stays smooth.
inline const std::vector<float> OneEachFrame{0, 0.01f};
}  // namespace game
