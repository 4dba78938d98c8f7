#pragma once
#include "ui/tutorials/TutorialBase.h"

namespace game {
class SpaceTripGameController;
class SpaceTripMultiplierBar;

// The first visit to the board: shoot a ball, look at the rewards and at the balls, and choose how many are shot. The
// shot and its points are real.
class SpaceTripGameTutorial final : public TutorialBase {
 public:
  explicit SpaceTripGameTutorial(SpaceTripGameController& board) : _board(&board) {}
  Routine Start() override;

 private:
  Routine TeachShooting();
  Routine TeachRewards();
  Routine TeachBalls();
  Routine TeachMultiplier();
  // Lifts a part of the board above the dark, and explains it in a bubble that points at it.
  void PointAt(SceneObject& target, const std::string& term);
  void ShowStreak();
  Routine Finish();
  Routine Pause(float seconds);

  Ref<SpaceTripGameController> _board;
  Ref<TutorialBackground> _background;
  Ref<TutorialBubble> _bubble;
  Ref<TutorialTargetObject> _pointer;
  Ref<SpaceTripMultiplierBar> _streak;
};
}  // namespace game
