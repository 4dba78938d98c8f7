#include "foundation/tasks/Task.h"

namespace game {
struct Task::State : std::enable_shared_from_this<State> {
  State(TaskRunner& runner, Routine action, TaskRules rules)
      : Runner(runner), Action(std::move(action)), Rules(std::move(rules)) {}

  TaskRunner& Runner;  // gone only after the task has completed
  std::optional<Routine> Action;
  TaskRules Rules;
  RoutineHandle Run;
  bool IsRunning = false, IsCompleted = false;

  void Start() {
    Assert(Action && !IsRunning, "a task is started once");
    IsRunning = true;
    const auto self = shared_from_this();
    Routine action = std::move(*Action);
    Action.reset();
    Run = Routines::Instance().Start(
        std::move(action),
        {.Owner = {}, .Ended = [self](RoutineEnd end, const std::string& error) { self->Ended(end, error); }});
    if (IsCompleted) Run.Stop();  // killed during its first step, before this handle was known
  }

  void Ended(RoutineEnd end, const std::string& error) {
    IsRunning = false;
    if (end != RoutineEnd::Completed) return Kill(error.empty() ? "Killed" : error);
    // A task that kills itself and then completes in the same step calls both OnKill and OnCompleted.
    IsCompleted = true;
    Leave();
    std::exchange(Rules, {}).OnCompleted();
  }

  void Kill(std::string_view reason) {
    if (std::exchange(IsCompleted, true)) return;
    IsRunning = false;
    const auto self = shared_from_this();
    Leave();  // comes first, because a callback may close the scope, which kills all tasks that it still has
    Run.Stop();
    Action.reset();
    if (const auto result = std::exchange(Rules.Result, {})) result->StepwiseKilled(reason);
    std::exchange(Rules.OnKill, {})();
  }

  void Leave() { std::erase(Runner._tasks, shared_from_this()); }
};

void Task::Start() {
  Assert(bool(_state), "there is no task to start");
  _state->Start();
}
void Task::Destroy() {
  if (_state) _state->Kill("Killed");
}
bool Task::IsRunning() const {
  return _state && _state->IsRunning;
}
bool Task::IsCompleted() const {
  return _state && _state->IsCompleted;
}

Task TaskRunner::Create(Routine routine, TaskRules rules) {
  const bool starts = rules.AutoStart;
  Task task(_tasks.emplace_back(std::make_shared<Task::State>(*this, std::move(routine), std::move(rules))));
  if (starts) task.Start();
  return task;
}
void TaskRunner::Destroy() {
  while (!_tasks.empty()) Task(_tasks.front()).Destroy();
}

Routine WaitForFrames(unsigned count) {
  for (unsigned i = 0; i < count; ++i) co_await NextFrame();
}
Routine WaitAndInvoke(Callback<> action, float seconds) {
  co_await Seconds(seconds);
  action();
}
}  // namespace game
