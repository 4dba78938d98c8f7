#pragma once
#include "foundation/visuals/RecolorController.h"
#include "levels/dialogs/BottomDialogSectionBase.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// A strip below the dialog before a level, which invites to the next stage of a race.
class RaceJoinSection : public BottomDialogSectionBase {
 protected:
  // `stage`, from 0, chooses the colours. `join` looks for opponents, and calls `leave` when the dialog above shall
  // close. `hasGift`: free lives come with the race.
  void Invite(int stage, bool hasGift, void (*join)(const Callback<>& leave));

 private:
  Ref<ActionButton> _startButton;
  Ref<SceneObject> _gift;  // on the button
  Ref<RecolorController> _recolorController;
  FIELDS(BottomDialogSectionBase, _startButton, _gift, _recolorController)
};
}  // namespace game
