#pragma once
#include <string>
#include <vector>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class DialogTimer;
class EventStageChestReward;

// One of the three stages: how long it lasts, what is in its chest, and whether it is won, open or locked.
class RiriDudaJoinDialogStage final : public Component {
 public:
  // `look` is its place in the dialog, from 0.
  void Initialize(int look, int stage, const std::string& duration);

 private:
  void SetAlpha(float alpha);

  Ref<EventStageChestReward> _eventStageChestReward;
  Ref<engine::TextRenderer> _stageText, _durationText;
  Ref<SceneObject> _time, _lockIcon, _tickIcon, _completeText, _selected;
  std::vector<Ref<engine::SpriteRenderer>> _alphaChangeSpriteRenderers;
  FIELDS(Component, _eventStageChestReward, _stageText, _durationText, _time, _lockIcon, _tickIcon, _completeText,
         _selected, _alphaChangeSpriteRenderers)
};

// Invites to the next stage of the star race.
class RiriDudaJoinDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _joinButton, _closeButton;
  Ref<SceneObject> _gift;  // on the button: free lives for the first race
  Ref<DialogTimer> _timer;
  std::vector<Ref<RiriDudaJoinDialogStage>> _ririDudaStages;  // from the first one
  FIELDS(DialogBase, _joinButton, _closeButton, _gift, _timer, _ririDudaStages)
};
}  // namespace game
