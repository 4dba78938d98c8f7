#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/ServiceScopeType.h"
#include "foundation/tasks/Task.h"
#include "ui/flow/FlowTask.h"

namespace game {
// Decides when a lane may take its next task.
class FlowTaskConsumerController {
 public:
  virtual ~FlowTaskConsumerController() = default;
  virtual bool IsConsumable() const { return true; }
  virtual void BeforeConsumableCheck() {}  // the lane begins to wait for its next task
  virtual void AfterConsumableCheck() {}   // the lane goes on
  virtual void Reset() {}                  // all tasks of the lane were killed
};

// Which tasks of a lane a search looks at.
struct FlowTaskSearch {
  bool Active = false;     // not run yet since the lane started
  bool Upcoming = false;   // waiting for the next start of the lane
  bool Completed = false;  // run or skipped since the lane started
  bool Running = false;
};

// How a task joins a lane.
struct FlowTaskRules {
  bool ForceUpcoming = false;         // wait for the next start, even if the lane runs now
  bool CheckAlreadyCompleted = true;  // refuse the task if an equal one has run since the lane started
  bool CheckRunning = false;          // refuse the task if an equal one runs now
};

// Tasks in the order in which they run. They gather while the lane rests, and run one by one while its scene is open.
class FlowTaskLane final : public RoutineOwner {
 public:
  explicit FlowTaskLane(FlowTaskLaneType type);

  void Register(std::shared_ptr<FlowTask> task, const FlowTaskRules& rules);
  // Starts running the tasks in the lane's scene. `controller` decides when the lane may take the next one; without a
  // controller it takes them at once.
  void Consume(std::unique_ptr<FlowTaskConsumerController> controller = {});
  // Stops, forgets all tasks and opens both locks.
  void Clear();

  bool IsActive() const { return _state == State::Starting || _state == State::Running; }
  // All tasks have run since the last start. A lane that is kept alive is never completed, because it waits for more
  // tasks.
  bool Completed() const { return _state == State::Completed; }
  int LastCompletedTaskOrder() const { return _lastCompletedTaskOrder; }

  // Whether there is a task that is equal to this one by its Equals.
  bool Contains(const FlowTask& task, const FlowTaskSearch& where) const;
  // Searches the places in the order of FlowTaskSearch, and the running task last.
  std::shared_ptr<FlowTask> Find(int order, const FlowTaskSearch& where) const;
  std::vector<std::shared_ptr<FlowTask>> Tasks(const FlowTaskSearch& where) const;

  // While this lock is held, the lane takes no further task.
  LockCounter ConsumeLock;
  // Tasks may wait until this lock is open. The lane itself does not look at it.
  LockCounter TaskLock;

  void Log() const;

 private:
  enum class State { Idle, Starting, Running, Completed };
  using List = std::vector<std::shared_ptr<FlowTask>>;
  ServiceScopeType Scene() const;
  void Add(List& list, std::shared_ptr<FlowTask> task);
  void CallInTurn(const std::shared_ptr<FlowTask>& task, void (FlowTask::*call)());
  bool MayTakeNext() const { return _consumerController->IsConsumable() && !ConsumeLock.IsLocked(); }
  Routine StartLane();
  Routine RunLane(int round);
  Routine RunTask(std::shared_ptr<FlowTask> task);
  void KillActiveTasks();
  std::string NameOf(const FlowTask& task) const;

  const FlowTaskLaneType _type;
  std::unique_ptr<FlowTaskConsumerController> _consumerController = std::make_unique<FlowTaskConsumerController>();
  List _upcoming, _active, _completed;
  std::shared_ptr<FlowTask> _running;
  Task _consuming;
  State _state = State::Idle;
  int _lastCompletedTaskOrder = 0;
  int _round = 0;  // grows with each start and end, so that a routine of an earlier round can tell that it is over
  Subscription _sceneDestroyed;
};
}  // namespace game
