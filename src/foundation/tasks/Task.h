#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Routines.h"
#include "foundation/Namespace.h"
#include "foundation/tasks/StepwiseResult.h"

namespace game {
class TaskRunner;

// How a task starts, and who hears of its end.
struct TaskRules {
  Callback<> OnCompleted = {};
  Callback<> OnKill = {};  // it was killed, its scope has closed, or it has failed
  bool AutoStart = true;
  std::optional<StepwiseOutcome> Result = {};  // hears of a kill or failure, so that nobody waits for ever
};

// A routine that ends with its scope at the latest. This is a light handle: dropping it stops nothing. The first step
// runs inside the call that starts the task, so a short one may have completed before the caller gets the handle.
class Task {
 public:
  Task() = default;
  // Starts a task that was made without AutoStart. Call it once.
  void Start();
  // Kills the task. Its routine ends at once, or at its next wait when the routine itself calls this.
  void Destroy();
  bool IsRunning() const;
  // True when the task has run to its end or was killed.
  bool IsCompleted() const;

 private:
  friend class TaskRunner;
  struct State;
  explicit Task(std::shared_ptr<State> state) : _state(std::move(state)) {}
  std::shared_ptr<State> _state;
};

// The tasks of one scope, in the order in which they were made.
class TaskRunner {
 public:
  Task Create(Routine routine, TaskRules rules);
  // Kills all tasks in order, also those that are made meanwhile.
  void Destroy();

 private:
  friend class Task;
  std::vector<std::shared_ptr<Task::State>> _tasks;
};

// Waits for that many frames. With 0 it does not wait.
Routine WaitForFrames(unsigned count);
Routine WaitAndInvoke(Callback<> action, float seconds);
}  // namespace game
