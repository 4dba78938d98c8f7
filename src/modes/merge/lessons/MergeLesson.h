#pragma once
#include "modes/merge/board/MergeBoard.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class MergeInfoDialog;

// What both lessons on the merge board have in common: all but a part of the screen is dark, and whatever the player does
// there is real. The board is his again however the lesson ends.
class MergeLesson : public TutorialBase {
 public:
  explicit MergeLesson(MergeInfoDialog& dialog) : _dialog(&dialog) {}
  void Destroy() override;

 protected:
  // The player can do nothing until the lesson says what.
  void TakeBoard();
  struct Window {
    Vec3 Place{0};
    Vec2 Size{0};
  };
  static Window Around(const SceneObject& object, Vec2 size);
  // From one cell to the other.
  Window Around(glm::ivec2 one, glm::ivec2 other) const;

  // Shows what is in the window, and says something above it or, where there is no room, below.
  void Show(const Window& window, const std::string& term);
  void HideBubble();
  // Takes the dark and all that was said away.
  Routine Hide();
  void Point(Vec3 place);
  // Only these can be touched.
  void Allow(std::vector<glm::ivec2> cells);
  Routine WaitForTap();
  // A hand drags the one onto the other until the player has done so. Then `_merged` is where they are.
  Routine WaitForMerge(glm::ivec2 one, glm::ivec2 other, std::string term);

  Ref<MergeInfoDialog> _dialog;
  glm::ivec2 _merged{0};

 private:
  Ref<TutorialBackground> _background;
  Ref<TutorialBubble> _bubble;
  Ref<TutorialTargetObject> _hand;
  Subscription _hearing;
  bool _isDone = false;
};
}  // namespace game
