#pragma once
#include "modes/merge/board/MergeBoard.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class MergeInfoDialog;

// The base of both lessons on the merge board. All but a part of the screen is dark, and the player makes real moves.
// He gets the board back however the lesson ends.
class MergeLesson : public TutorialBase {
 public:
  explicit MergeLesson(MergeInfoDialog& dialog) : _dialog(&dialog) {}
  void Destroy() override;

 protected:
  // The player can touch nothing until the lesson allows it.
  void TakeBoard();
  struct Window {
    Vec3 Place{0};
    Vec2 Size{0};
  };
  static Window Around(const SceneObject& object, Vec2 size);
  // A window from one cell to the other.
  Window Around(glm::ivec2 one, glm::ivec2 other) const;

  // Shows what is in the window, and says something above it or, if there is no room, below.
  void Show(const Window& window, const std::string& term);
  void HideBubble();
  // Takes away the darkness, the hand and the bubble.
  Routine Hide();
  void Point(Vec3 place);
  // Waits until all that is new has been celebrated and no dialog lies above the board, in which the lesson would lock
  // the player.
  Routine WaitForBoard();
  // Only these cells can be touched.
  void Allow(std::vector<glm::ivec2> cells);
  Routine WaitForTap();
  // A hand drags one item onto the other until the player has merged them. Then `_merged` is the cell of the result.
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
