#pragma once
#include "engine/core/Ref.h"
#include "mainscene/displays/DisplayType.h"
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
class EventDisplayBase;

// Shows on an event's tile what the last level has brought for it. The animations of several events overlap; what comes
// after them waits until all have ended. Without a tile it ends at once.
class EventProgressFlowTask : public BaseMainSceneFlowTask {
 public:
  EventProgressFlowTask(int progressAmount, MainSceneFlowTaskOrder order, DisplayType display);

  // Whether a task with this order waits or runs. Until it has ended, the tile shows the progress that the player
  // knows.
  static bool IsWaiting(MainSceneFlowTaskOrder order);

  bool ShouldLockButtons() override;
  Routine Run() override;

 protected:
  static constexpr float DefaultWaitTime = 0.215f;  // before the next event may begin with its own

  int ProgressAmount() const { return _progressAmount; }
  // Null if the home screen has no tile of the event.
  EventDisplayBase* TryGetEventDisplay() const;
  // Runs after the tile has begun its animation, which takes `animationDuration` seconds.
  virtual Routine RunProgressFlow(Ref<EventDisplayBase> eventDisplay, float animationDuration);

  void SetSpeedMultiplier(float multiplier) override;

 private:
  const int _progressAmount;
  const DisplayType _display;
};
}  // namespace game
