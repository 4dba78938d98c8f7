#pragma once
#include "modes/merge/lessons/MergeLesson.h"

namespace game {
// The lesson of the chests: the first chest on the board comes twice, and the player merges the two, looks at what
// chests bring, and opens his.
class MergeRewardTutorialController final : public MergeLesson {
 public:
  MergeRewardTutorialController(MergeInfoDialog& dialog, glm::ivec2 gift, glm::ivec2 twin)
      : MergeLesson(dialog), _gift(gift), _twin(twin) {}
  Routine Start() override;
  void Destroy() override;

 private:
  Routine TeachTree();
  Routine TeachOpening();

  const glm::ivec2 _gift, _twin;
  Subscription _treeInput, _opening;
  bool _isOpened = false;
};
}  // namespace game
