#pragma once
#include <functional>

#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
class TutorialBase;

// A lesson on the home screen. Once such a task is made, MainSceneTutorialService::CanShowTutorial is false until the
// next level, so that no other lesson follows.
class MainSceneTutorialFlowTask final : public BaseMainSceneFlowTask {
 public:
  // `isAvailable` is asked when its turn comes, and before that by the play button, which waits for the lesson.
  MainSceneTutorialFlowTask(std::unique_ptr<TutorialBase> tutorial, MainSceneFlowTaskOrder order,
                            std::function<bool()> isAvailable = {});
  ~MainSceneTutorialFlowTask() override;

  bool ShouldLockButtons() override { return !_isAvailable || _isAvailable(); }
  bool IsAvailablePreCheck() override;
  Routine Run() override;

 private:
  std::unique_ptr<TutorialBase> _tutorial;
  const std::function<bool()> _isAvailable;
};
}  // namespace game
