#pragma once
#include <optional>

#include "modes/merge/lessons/MergeLesson.h"

namespace game {
// The first visit to the merge board: throw two things, merge them, merge what comes out with the one in the box, and
// look at the road to the grand prize.
class MergeTutorialController final : public MergeLesson {
 public:
  using MergeLesson::MergeLesson;
  Routine Start() override;

 private:
  Routine TeachThrowing();
  Routine TeachRoad();
  // The nearest one in an open box that the item in that cell can be dropped onto.
  static std::optional<glm::ivec2> FindBoxFor(glm::ivec2 cell);

  Subscription _pressing;
  bool _isPressed = false;
};
}  // namespace game
