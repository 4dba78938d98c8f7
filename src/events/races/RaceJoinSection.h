#pragma once
#include "levels/dialogs/BottomDialogSectionBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class RecolorController;

// A strip below the dialog before a level, which invites to the next stage of a race.
class RaceJoinSection : public BottomDialogSectionBase {
 protected:
  // Counts the stages from 0. `join` looks for opponents, and calls what it gets when the dialog shall go. `hasGift`:
  // free lives come with it.
  void Invite(int stage, bool hasGift, void (*join)(const Callback<>& onFound));

 private:
  Ref<ActionButton> _startButton;
  Ref<SceneObject> _gift;  // on the button
  Ref<engine::TextRenderer> _stageText;
  Ref<RecolorController> _recolorController;
  FIELDS(BottomDialogSectionBase, _startButton, _gift, _stageText, _recolorController)
};
}  // namespace game
