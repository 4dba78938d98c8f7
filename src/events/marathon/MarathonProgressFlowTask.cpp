#include "events/marathon/MarathonProgressFlowTask.h"

#include "events/marathon/MarathonEventDisplay.h"
#include "foundation/scopes/Scenes.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
MarathonProgressFlowTask::MarathonProgressFlowTask(int gainedKeys)
    : FlowTask(int(MainSceneFlowTaskOrder::MarathonProgress)), _gainedKeys(gainedKeys) {}
void MarathonProgressFlowTask::Register(int gainedKeys) {
  FlowTaskService::Instance()
      .Lane(FlowTaskLaneType::MainScene)
      .Register(std::make_shared<MarathonProgressFlowTask>(gainedKeys), {});
}

Routine MarathonProgressFlowTask::BeforeRun() {
  while (Scenes::Instance().IsLoadingViewTaskRunning()) co_await NextFrame();
}
Routine MarathonProgressFlowTask::Run() {
  const Ref<MarathonEventDisplay> display =
      MenuDisplayService::Instance().FindDisplay<MarathonEventDisplay>(DisplayType::KeyChallenge);
  if (!display) co_return;
  display->PlayCollectSequence(_gainedKeys);
  while (display && display->ProgressAnimationPlaying()) co_await NextFrame();
  while (DialogService::Instance().IsAnyActiveDialog()) co_await NextFrame();
}
}  // namespace game
