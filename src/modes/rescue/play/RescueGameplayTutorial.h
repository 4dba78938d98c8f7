#pragma once
#include <optional>
#include <vector>

#include "modes/rescue/play/RescueGameManager.h"
#include "ui/flow/FlowTask.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class RescueLevelMatchItem;

// The first rescue level of a player: three life rings shine in the dark, and only they can be tapped until they are
// gone. Meanwhile time stands.
class RescueGameplayTutorial final : public TutorialBase {
 public:
  ~RescueGameplayTutorial() override { GiveBack(); }
  Routine Start() override;
  void Destroy() override;

  // The life rings that shine; empty if too few are in sight.
  static std::vector<RescueLevelMatchItem*> SelectTargets();

 private:
  Routine Play();
  void Show(const std::vector<RescueLevelMatchItem*>& targets);
  bool AreAllMatched() const;
  void GiveBack();

  std::vector<Ref<RescueLevelMatchItem>> _targets;
  std::optional<RescueGameManager::PauseHold> _pause;
  bool _isPhysicsLocked = false, _hasTutorialCamera = false;
};

// Starts the tutorial when the loading screen has gone.
class RescueLevelTutorialFlowTask final : public FlowTask {
 public:
  RescueLevelTutorialFlowTask() : FlowTask(1), _tutorial(std::make_unique<RescueGameplayTutorial>()) {}
  // Does nothing if the player has seen the tutorial.
  static void TryRegister();

  Routine Run() override;
  void Kill() override { _tutorial.reset(); }

 private:
  std::unique_ptr<RescueGameplayTutorial> _tutorial;
};
}  // namespace game
