#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/containers/LockCounter.h"
#include "ui/flow/FlowTask.h"
#include "ui/flow/FlowTaskLane.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
// When a task of the home screen may take its turn.
struct MainSceneFlowRules {
  std::optional<int> WaitPageIndex = 0;      // which of the Pages must be shown; with none it runs on any page
  bool ShouldWaitForAnyActiveDialog = true;  // until none is open
  float DelayBeforeRunSeconds = 0;
  // Whether the task holds the buttons during its turn, if this task or a later one locks the play button.
  bool ShouldListenMainSceneFlowButtonLockingSystem = true;
  // Whether the task still makes sense after the player has opened that dialog.
  bool CanRunAfterPrelevelDialog = true, CanRunAfterPackJourneyUnlockDialog = true;
};
// For tasks that run on any page, and whatever dialog is open.
constexpr MainSceneFlowRules RunsAnywhere{.WaitPageIndex = std::nullopt, .ShouldWaitForAnyActiveDialog = false};

// What the home screen shows by itself when the player comes home, and whenever a feature asks for it later: a popup,
// an animation, a lesson, a claim. Tasks follow one another by their order.
//   std::make_shared<ItemHuntProgressFlowTask>(items)->Register();
// They are often made in a level, so constructors must not ask for services of the home screen.
class BaseMainSceneFlowTask : public FlowTask, public std::enable_shared_from_this<BaseMainSceneFlowTask> {
 public:
  void Register(const FlowTaskRules& rules = {});

  // Whether the play button stays locked until this task has run. Asked at home only.
  virtual bool ShouldLockButtons() = 0;
  const MainSceneFlowRules& Rules() const { return _rules; }

  // Overrides of these call the ones of this class.
  bool IsAvailablePreCheck() override;
  void OnRunCompleted() override;
  void Kill() override;

  Routine BeforeRun() final;

 protected:
  explicit BaseMainSceneFlowTask(MainSceneFlowTaskOrder order, const MainSceneFlowRules& rules = {});

  // From now until its end, the player can speed up the task by tapping the locked play button.
  void FollowFlowSpeed();
  // Overrides call this one, and also pass the speed on to their animation.
  virtual void SetSpeedMultiplier(float multiplier) { _speedMultiplier = multiplier; }
  float SpeedMultiplier() const { return _speedMultiplier; }
  Routine WaitForSecondsWithTimeMultiplier(float seconds);

 private:
  struct Obstacle;
  static const Obstacle Obstacles[];
  Routine WaitUntilEpisodePageIsAvailable();
  void End();

  const MainSceneFlowRules _rules;
  float _speedMultiplier = 1;
  Subscription _speedUpdated;
  std::vector<LockHold> _buttonHolds;
};
}  // namespace game
