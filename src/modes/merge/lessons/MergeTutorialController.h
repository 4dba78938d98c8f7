#pragma once
#include <optional>

#include "modes/merge/lessons/MergeLesson.h"

namespace game {
// The lesson of the board, on the first visit: the player throws two items, merges them, merges the result with the one
// in the box, and looks at the road to the grand prize.
class MergeTutorialController final : public MergeLesson {
 public:
  using MergeLesson::MergeLesson;
  Routine Start() override;

 private:
  Routine TeachThrowing();
  Routine TeachRoad();
  // The nearest half-open box whose item can be merged with the one in that cell.
  static std::optional<glm::ivec2> FindBoxFor(glm::ivec2 cell);

  Subscription _pressing;
  bool _isPressed = false;
};
}  // namespace game
