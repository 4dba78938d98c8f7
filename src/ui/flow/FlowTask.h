#pragma once
#include <string_view>

#include "engine/core/Routines.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
enum class FlowTaskLaneType { Gameplay = 1, MainScene, RescueLevel };

// One step of what the game shows by itself: a popup, an animation, a lesson. Lanes run tasks one after another, so
// that they never overlap. `order` is both the place of a task and its identity: of two tasks with the same order, only
// the later one counts.
class FlowTask : public RoutineOwner {
 public:
  explicit FlowTask(int order) : _order(order) {}

  int Order() const { return _order; }
  virtual bool Equals(const FlowTask& other) const { return other._order == _order; }
  // Whether the task is on a lane and has not run yet.
  bool Waiting() const { return _isWaiting; }

  // Called when the task's turn comes. A task that returns false is killed.
  virtual bool IsAvailablePreCheck() { return true; }
  // Called once when the lane starts. A task that returns false is dropped.
  virtual bool OnLaneStartedPreCheck() { return IsAvailablePreCheck(); }
  virtual void OnLaneStarted() {}
  // BeforeRun waits until the task can run. Run then does its work.
  virtual Routine BeforeRun() { co_return; }
  virtual Routine Run() = 0;
  virtual void OnRunCompleted() {}
  // Called when the task will not run, or was stopped before its end.
  virtual void Kill() {}
  virtual void KillRunning() { Kill(); }

 private:
  friend class FlowTaskLane;
  const int _order;
  bool _isWaiting = false;
};
}  // namespace game

template <>
struct engine::EnumNames<game::FlowTaskLaneType> {
  static constexpr std::string_view Names[] = {"", "Gameplay", "MainScene", "RescueLevel"};
};
