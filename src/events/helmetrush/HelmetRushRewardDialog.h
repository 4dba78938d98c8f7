#pragma once
#include "engine/core/Routine.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class RewardRoad;

// All steps of the player's own road, above the standings.
class HelmetRushRewardDialog final : public DialogBase {
 public:
  // With `isLesson` the player first sees it from its beginning to its end.
  static void Open(bool isLesson);
  void Initialize(bool isLesson);

 protected:
  void OnShowAnimationCompleted() override;

 private:
  Routine ShowWholeRoad();

  Ref<ActionButton> _closeButton;
  Ref<RewardRoad> _road;
  bool _isLesson = false;
  FIELDS(DialogBase, _closeButton, _road)
};
}  // namespace game
