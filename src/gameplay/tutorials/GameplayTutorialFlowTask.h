#pragma once
#include <memory>

#include "ui/flow/FlowTask.h"

namespace game {
class TutorialBase;

// A lesson on the lane of a level. A level has one at most: if two are registered, the later one is played.
class GameplayTutorialFlowTask final : public FlowTask {
 public:
  explicit GameplayTutorialFlowTask(std::unique_ptr<TutorialBase> tutorial);
  ~GameplayTutorialFlowTask() override;
  static void Register(std::unique_ptr<TutorialBase> tutorial);

  Routine Run() override;
  void Kill() override { _tutorial.reset(); }

 private:
  std::unique_ptr<TutorialBase> _tutorial;
};
}  // namespace game
