#include "mainscene/flow/MainSceneFlowService.h"

#include "engine/core/Clock.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
FlowTaskLane& Lane() {
  return FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
}

// Stands between the progress animations, which overlap, and all that waits for their end.
class OnProgressFlowEndFlowTask final : public BaseMainSceneFlowTask {
 public:
  OnProgressFlowEndFlowTask()
      : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::OnProgressFlowEnd, {.DelayBeforeRunSeconds = 1}) {}
  bool ShouldLockButtons() override { return false; }
  Routine Run() override {
    while (Clock::Instance().GameTime() <= MainSceneFlowService::Instance().ProgressAnimationsEndTime())
      co_await NextFrame();
  }
};
}  // namespace

void MainSceneFlowService::OnMainSceneInitialize() {
  UpdateLastFlowTaskIndexToLockFor();
  _taskRegistered =
      FlowTaskService::Instance().OnFlowTaskRegisteredToLane.Subscribe({this, [this](FlowTaskLaneType lane) {
    if (lane == FlowTaskLaneType::MainScene) UpdateLastFlowTaskIndexToLockFor();
  }});
}

void MainSceneFlowService::UpdateLastFlowTaskIndexToLockFor() {
  int last = -1;
  for (const auto& task : Lane().Tasks({.Active = true, .Upcoming = true}))
    if (auto* ours = dynamic_cast<BaseMainSceneFlowTask*>(task.get()); ours && ours->ShouldLockButtons())
      last = std::max(last, task->Order());
  _lastFlowTaskIndexToLockButton = last;
  if (last < 1) return LogManager::LogInfo(LogTag::FlowTask, "Play button will not be locked.");
  LogManager::LogInfo(LogTag::FlowTask, "Play button will be locked until {}.", EnumText(MainSceneFlowTaskOrder(last)));
}

bool MainSceneFlowService::ShouldFlowTaskRun(const BaseMainSceneFlowTask& flowTask) {
  const auto& state = MainSceneStateService::Instance();
  return (!state.HasPrelevelDialogOpened() || flowTask.Rules().CanRunAfterPrelevelDialog) &&
         (!state.HasPackJourneyUnlockDialogOpened() || flowTask.Rules().CanRunAfterPackJourneyUnlockDialog);
}

void MainSceneFlowService::InformProgressAnimationWillEndIn(float duration) {
  _progressAnimationsEndTime = std::max(_progressAnimationsEndTime, Clock::Instance().GameTime() + duration);
  TryRegisterProgressFlowEndFlowTask();
}
void MainSceneFlowService::TryRegisterProgressFlowEndFlowTask() {
  const auto task = std::make_shared<OnProgressFlowEndFlowTask>();
  if (!Lane().Contains(*task, {.Active = true, .Upcoming = true, .Completed = true})) task->Register();
}
}  // namespace game
