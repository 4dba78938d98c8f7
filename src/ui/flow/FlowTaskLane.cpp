/*
 * Keeps the tasks of one lane sorted by order and runs them one at a time. Until the lane is
 * active, Register collects tasks in `_upcoming`; Consume turns that list into `_active` and
 * starts RunLane, which moves the front task to `_completed` and awaits it. A task may clear the
 * lane while it runs, so Consume and Clear both raise `_round`, and a coroutine or callback that
 * finds another round than its own stops without touching the state.
 */
#include "ui/flow/FlowTaskLane.h"

#include <algorithm>
#include <ranges>

#include "engine/core/TypeName.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
using TaskPointer = std::shared_ptr<FlowTask>;

namespace {
std::string ClassOf(const FlowTask& task) {
  return TypeName(typeid(task));
}

// Inserts the task behind those of the same order.
void Insert(std::vector<TaskPointer>& list, TaskPointer task) {
  // Goes in front of the first task with a higher order: in 10, 20, 20, 30, a new 20 lands at
  // index 3. The search needs a sorted list, so tasks are added only through here.
  list.insert(std::ranges::upper_bound(list, task->Order(), {}, &FlowTask::Order), std::move(task));
}

// A call that has to wait until the home screen lets tasks run.
class OnLaneStartedCallFlowTask final : public FlowTask {
 public:
  explicit OnLaneStartedCallFlowTask(std::function<void()> action)
      : FlowTask(int(MainSceneFlowTaskOrder::OnLaneStartedCall)), _action(std::move(action)) {}
  Routine Run() override {
    _action();
    co_return;
  }

 private:
  const std::function<void()> _action;
};

// Without a Scenes service, the game counts as not covered.
bool IsGameCovered() {
  const Scenes* const scenes = Scenes::Find();
  return scenes && scenes->IsCovered();
}
}  // namespace

FlowTaskLane::FlowTaskLane(FlowTaskLaneType type)
    : ConsumeLock("FlowTaskLane Consume Lock"), TaskLock("FlowTaskLaneTaskLock" + EnumText(type)), _type(type) {}

ServiceScopeType FlowTaskLane::Scene() const {
  switch (_type) {
    case FlowTaskLaneType::Gameplay:
      return ServiceScopeType::GameplayScope;
    case FlowTaskLaneType::MainScene:
      return ServiceScopeType::MainSceneScope;
    case FlowTaskLaneType::RescueLevel:
      break;
  }
  return ServiceScopeType::RescueGameplayScope;
}

void FlowTaskLane::Register(TaskPointer task, const FlowTaskRules& rules) {
  // An inactive lane only collects; StartLane makes the calls to these tasks later.
  if (rules.ForceUpcoming || !IsActive()) return Add(_upcoming, std::move(task));
  // The rules decide whether an equal task that has run, or is running, keeps this one out.
  if (Contains(*task, {.Completed = rules.CheckAlreadyCompleted, .Running = rules.CheckRunning}))
    return LogManager::LogWarning(LogTag::FlowTask, "Tried to register already completed task: {}", ClassOf(*task));
  // A task that joins an active lane gets OnLaneStarted from here, without OnLaneStartedPreCheck
  // before it.
  CallInTurn(task, &FlowTask::OnLaneStarted);
  Add(_active, std::move(task));
}

// Makes the call at once. On the home screen's lane, it waits until tasks may run there.
void FlowTaskLane::CallInTurn(const TaskPointer& task, void (FlowTask::*call)()) {
  // Holds the shared pointer, so the task lives until the call is made, even when it is no longer
  // on a list.
  const auto action = [task, call] { (task.get()->*call)(); };
  // The waiting call goes in with Insert and not with Add. All such calls have the same order, so
  // Add would take a second one for a repeat and throw the first away.
  if (_type == FlowTaskLaneType::MainScene && !_consumerController->IsConsumable())
    Insert(_active, std::make_shared<OnLaneStartedCallFlowTask>(action));
  else
    Guarded(ClassOf(*task), action);
}

void FlowTaskLane::Add(List& list, TaskPointer task) {
  const auto equal = std::ranges::find_if(list, [&](const TaskPointer& other) { return task->Equals(*other); });
  if (equal != list.end()) {
    // Copied before the erase, which makes the iterator invalid.
    const TaskPointer old = *equal;
    list.erase(equal);
    // Compares addresses, to tell which list was passed: a task taken off `_active` gets Kill, one
    // from `_upcoming` is just dropped.
    if (&list == &_active) CallInTurn(old, &FlowTask::Kill);
    LogManager::LogWarning(LogTag::FlowTask, "Already registered equal task is removed. Task: {}", ClassOf(*task));
  }
  task->_isWaiting = true;
  // Taken now, because `task` is null after the move below.
  const std::string name = ClassOf(*task);
  Insert(list, std::move(task));
  FlowTaskService::Instance().OnFlowTaskRegisteredToLane(_type);
  LogManager::LogInfo(LogTag::FlowTask, "Flow task is registered. Task: {}", name);
}

void FlowTaskLane::Consume(std::unique_ptr<FlowTaskConsumerController> controller) {
  if (IsActive())
    return LogManager::LogWarning(LogTag::FlowTask, "Tried to consuming flow task lane {} while it is already active!",
                                  EnumText(_type));
  LogManager::LogInfo(LogTag::FlowTask, "Consuming flow task lane {}.", EnumText(_type));
  // Without a new controller, the lane keeps the one it has.
  if (controller) _consumerController = std::move(controller);
  _state = State::Starting;
  _lastCompletedTaskOrder = 0;
  // Leaves `_upcoming` empty, so tasks registered with ForceUpcoming from now on wait for the next
  // Consume.
  _active = std::exchange(_upcoming, {});
  auto& scene = *ScopeManager::Instance().GetServiceScope(Scene());
  _sceneDestroyed = scene.OnDestroy.Subscribe({this, [this] { Clear(); }});

  // If a task clears the lane and ends in the same step, both callbacks are called, and the second one must do nothing.
  const int round = ++_round;
  const auto onCompleted = [this, round] {
    if (round != _round) return;
    _state = State::Completed;
    _completed.clear();
    LogManager::LogInfo(LogTag::FlowTask, "Flow task lane {} is completed successfully.", EnumText(_type));
  };
  const auto onKill = [this, round] {
    if (round != _round) return;
    if (_state == State::Starting) return _active.clear();  // no task has run yet, so none needs to be killed
    KillActiveTasks();
    // The home screen's lane always ends like this, so that is not worth a line in the log.
    if (_type != FlowTaskLaneType::MainScene)
      LogManager::LogInfo(LogTag::FlowTask, "Flow task lane {} is killed and cleared.", EnumText(_type));
  };
  // Assigned before it starts, because a task can clear the lane in its first step.
  _consuming = scene.CreateTask(RunLane(round),
                                {.OnCompleted = {this, onCompleted}, .OnKill = {this, onKill}, .AutoStart = false});
  _consuming.Start();
}

Routine FlowTaskLane::StartLane() {
  if (!_consumerController->IsConsumable()) co_await Until([this] { return _consumerController->IsConsumable(); });
  const size_t before = _active.size();
  // Runs from the highest order to the lowest, over a copy, because the loop erases tasks and a
  // task's own code may register others.
  for (const TaskPointer& task : List(_active.rbegin(), _active.rend())) {
    // Starts as false, so a check that gives no answer counts as a refusal.
    bool isWanted = false;
    Guarded(ClassOf(*task), [&] { isWanted = task->OnLaneStartedPreCheck(); });
    if (isWanted) {
      Guarded(ClassOf(*task), [&] { task->OnLaneStarted(); });
    } else {
      std::erase(_active, task);
      // A dropped task counts as completed, so searches for completed tasks find it.
      _completed.push_back(task);
      task->_isWaiting = false;
    }
  }
  // Add makes this call for each new task, so here it is needed only for those that were dropped.
  if (_active.size() < before) FlowTaskService::Instance().OnFlowTaskRegisteredToLane(_type);
}

Routine FlowTaskLane::RunLane(int round) {
  co_await StartLane();
  if (round != _round) co_return;
  _state = State::Running;
  const bool isKeptAlive = _type == FlowTaskLaneType::MainScene;
  for (;;) {
    if (_active.empty()) {
      // Other lanes end with their last task. The home screen's lane stays and waits for tasks
      // that are registered later.
      if (!isKeptAlive) co_return;
      co_await Until([this] { return !_active.empty(); });
    }
    if (!MayTakeNext() || IsGameCovered()) {
      _consumerController->BeforeConsumableCheck();
      co_await Until([this] { return MayTakeNext() && !IsGameCovered(); });
      _consumerController->AfterConsumableCheck();
      // Checked again after the wait, because front() of an empty vector is undefined.
      if (_active.empty()) continue;
    }
    // The local pointer keeps the task alive while it runs, even if a Clear empties the lists and
    // `_running`.
    const TaskPointer task = _running = _active.front();
    _active.erase(_active.begin());
    // Listed as completed before it has run, so a Register that checks completed tasks also
    // refuses an equal of the running one.
    _completed.push_back(task);
    // A late task can have a lower order than one that has already run: after 30, a task with 10
    // leaves the value at 30.
    _lastCompletedTaskOrder = std::max(_lastCompletedTaskOrder, task->Order());
    task->_isWaiting = false;
    LogManager::LogInfo(LogTag::FlowTask, "Running flow task {}. FrameCount: {}", ClassOf(*task),
                        Clock::Instance().FrameNumber());
    bool isAvailable = false;
    Guarded(ClassOf(*task), [&] { isAvailable = task->IsAvailablePreCheck(); });
    if (!isAvailable) {
      // `_running` still refers to this task until the next one is taken. If the scene closes before that, the task is
      // killed a second time.
      Guarded(ClassOf(*task), [&] { task->Kill(); });
      // Kill is the task's own code and may have cleared the lane.
      if (round != _round) co_return;
      continue;
    }
    co_await RunTask(task);
    if (round != _round) co_return;
    _running = nullptr;
  }
}

// If a task throws, the others still get their turn.
Routine FlowTaskLane::RunTask(TaskPointer task) {
  std::string error;
  const double start = Clock::Instance().GameTime();
  try {
    co_await task->BeforeRun();
    co_await task->Run();
  } catch (...) {
    error = CaughtText();
  }
  if (!error.empty()) LogManager::ReportError(LogTag::FlowTask, "{} has failed: {}", ClassOf(*task), error);
  LogManager::LogInfo(LogTag::FlowTask, "Flow task {} has ended after {:.2f} s.", ClassOf(*task),
                      Clock::Instance().GameTime() - start);
  // Also called after a failure. A task stopped halfway does not get here; KillActiveTasks calls
  // its KillRunning.
  Guarded(ClassOf(*task), [&] { task->OnRunCompleted(); });
}

void FlowTaskLane::KillActiveTasks() {
  // Each task leaves the list before its Kill, and the front is read anew every time, so no
  // iterator is held while a task's code may change the list.
  while (!_active.empty()) {
    const TaskPointer task = _active.front();
    _active.erase(_active.begin());
    Guarded(ClassOf(*task), [&] { task->Kill(); });
  }
  if (const TaskPointer task = std::exchange(_running, nullptr)) Guarded(ClassOf(*task), [&] { task->KillRunning(); });
  _consumerController->Reset();
  _completed.clear();
  _state = State::Idle;
}

void FlowTaskLane::Clear() {
  // Must come before the round is raised: onKill compares rounds, and with a new one it would
  // return without killing the tasks.
  if (IsActive()) _consuming.Destroy();
  ++_round;
  _upcoming.clear();
  _completed.clear();
  ConsumeLock.Clear();
  TaskLock.Clear();
  _state = State::Idle;
  _lastCompletedTaskOrder = 0;
}

std::vector<TaskPointer> FlowTaskLane::Tasks(const FlowTaskSearch& where) const {
  List found;
  const auto add = [&](bool isWanted, const List& list) {
    if (isWanted) found.insert(found.end(), list.begin(), list.end());
  };
  add(where.Active, _active);
  add(where.Upcoming, _upcoming);
  add(where.Completed, _completed);
  // The running task is usually in `_completed` too, and must not appear twice in the result.
  const bool isListed = where.Completed && std::ranges::find(_completed, _running) != _completed.end();
  if (where.Running && _running && !isListed) found.push_back(_running);
  return found;
}
bool FlowTaskLane::Contains(const FlowTask& task, const FlowTaskSearch& where) const {
  // Asks the given task's Equals, so a class that overrides it decides what counts as the same.
  return std::ranges::any_of(Tasks(where), [&](const TaskPointer& other) { return task.Equals(*other); });
}
TaskPointer FlowTaskLane::Find(int order, const FlowTaskSearch& where) const {
  const List all = Tasks(where);
  // Compares orders only, not Equals. If several match, the first wins, in the sequence active,
  // upcoming, completed, running.
  const auto found = std::ranges::find(all, order, &FlowTask::Order);
  return found == all.end() ? nullptr : *found;
}

std::string FlowTaskLane::NameOf(const FlowTask& task) const {
  // Only on the home screen's lane do orders have names; elsewhere the number is shown.
  return _type == FlowTaskLaneType::MainScene ? EnumText(MainSceneFlowTaskOrder(task.Order()))
                                              : std::to_string(task.Order());
}
void FlowTaskLane::Log() const {
  const auto names = [this](const List& list) {
    std::string text;
    for (const TaskPointer& task : list) text += NameOf(*task) + ", ";
    return text;
  };
  LogManager::LogInfo(LogTag::FlowTask, "Snapshot for flow task {} lane:\nCompleted: {}\nRunning: {}\n{}\nUpcoming: {}",
                      EnumText(_type), names(_completed), _running ? NameOf(*_running) : "None",
                      IsActive() ? "Active: " + names(_active) : "Active task list not initialized", names(_upcoming));
}
}  // namespace game
