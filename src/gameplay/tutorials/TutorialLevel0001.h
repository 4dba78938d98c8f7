#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
// The lesson of the first level: three hammers make a match, and matches complete the goals.
class TutorialLevel0001 final : public LevelTutorial {
 public:
  explicit TutorialLevel0001(bool teachesGoals) : _teachesGoals(teachesGoals) {}
  // False if another level is played in place of the first one.
  static bool CanPlay();
  Routine Start() override;

 private:
  Routine TeachMatch();
  Routine TeachGoals();

  const bool _teachesGoals;
  Ref<TutorialBackground> _dark;
  Ref<TutorialBubble> _bubble;
  Vec3 _goalPosition{0};
};
}  // namespace game
