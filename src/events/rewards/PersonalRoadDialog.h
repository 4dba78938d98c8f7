#pragma once
#include "engine/core/Routine.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class PersonalRoad;
class RewardRoad;

// All steps of the player's own road, above the standings of the race.
class PersonalRoadDialog final : public DialogBase {
 public:
  // With `isLesson` the player first sees the road from its beginning to its end.
  static void Open(const std::string& path, const PersonalRoad& road, int claimedSteps, bool isLesson);
  void Initialize(const PersonalRoad& road, int claimedSteps, bool isLesson);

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
