#include "gameplay/tutorials/GameplayTutorialFlowTask.h"

#include "gameplay/tutorials/GameplayTutorialService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
static constexpr int LessonOrder = 1;

GameplayTutorialFlowTask::GameplayTutorialFlowTask(std::unique_ptr<TutorialBase> tutorial)
    : FlowTask(LessonOrder), _tutorial(std::move(tutorial)) {}
GameplayTutorialFlowTask::~GameplayTutorialFlowTask() = default;

void GameplayTutorialFlowTask::Register(std::unique_ptr<TutorialBase> tutorial) {
  FlowTaskService::Instance()
      .Lane(FlowTaskLaneType::Gameplay)
      .Register(std::make_shared<GameplayTutorialFlowTask>(std::move(tutorial)), {});
}

Routine GameplayTutorialFlowTask::Run() {
  const LockHold isRunning = GameplayTutorialService::Instance().OnTutorialStarted();
  co_await _tutorial->Start();
  _tutorial.reset();
}
}  // namespace game
