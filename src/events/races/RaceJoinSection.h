#pragma once
#include "foundation/visuals/RecolorController.h"
#include "levels/dialogs/BottomDialogSectionBase.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// A strip below the dialog before a level, which invites to the next stage of a race.
class RaceJoinSection : public BottomDialogSectionBase {
 protected:
  // In the colours of that stage, from 0. `join` looks for opponents, and calls what it gets when the dialog shall go.
  // `hasGift`: free lives come with it.
  void Invite(int stage, bool hasGift, void (*join)(const Callback<>& leave));

 private:
  Ref<ActionButton> _startButton;
  Ref<SceneObject> _gift;  // on the button
  Ref<RecolorController> _recolorController;
  FIELDS(BottomDialogSectionBase, _startButton, _gift, _recolorController)
};
}  // namespace game
