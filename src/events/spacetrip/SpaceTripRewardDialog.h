#pragma once
#include "engine/core/Routines.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class VerticalDefaultScrollContent;
class VerticalScrollableMaskArea;

// All rewards of the trip, the greatest one on top.
class SpaceTripRewardDialog final : public DialogBase {
 public:
  // With `forTutorial` the player first sees the road from its beginning to its end.
  static void Open(bool forTutorial);

 private:
  void Initialize(bool forTutorial);
  void CreateEntries();
  Routine ShowWholeRoad();

  Ref<ActionButton> _closeButton;
  Ref<VerticalScrollableMaskArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  FIELDS(DialogBase, _closeButton, _scrollableArea, _scrollContent)
};
}  // namespace game
