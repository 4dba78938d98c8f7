#pragma once
#include <string>
#include <vector>

#include "engine/text/TextRenderer.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// The card of a stage in the dialog that invites to a race: what the stage takes, and whether it is won, open or
// locked. The event adds what can be won.
class RaceStageCard : public Component {
 protected:
  // `look` is the card's place in the dialog, from 0. `ahead` is how many stages after the present one it comes;
  // negative if it is won.
  void Show(int look, const std::string& effort, int ahead);

 private:
  Ref<TextRenderer> _stageText, _effortText;
  Ref<SceneObject> _effort, _lockIcon, _tickIcon, _completeText, _selected;
  std::vector<Ref<SpriteRenderer>> _alphaChangeSpriteRenderers;
  FIELDS(Component, _stageText, _effortText, _effort, _lockIcon, _tickIcon, _completeText, _selected,
         _alphaChangeSpriteRenderers)
};

// Invites to the next stage of a race.
class RaceJoinDialog : public DialogBase {
 protected:
  // `join` looks for opponents, and calls `leave` when the dialog shall close. `hasGift`: free lives come with the
  // race.
  void Invite(bool hasGift, DialogCountdown::RemainingTimeGetter remainingTime, void (*join)(const Callback<>& leave));

 private:
  Ref<ActionButton> _joinButton, _closeButton;
  Ref<SceneObject> _gift;  // on the button
  Ref<DialogTimer> _timer;
  FIELDS(DialogBase, _joinButton, _closeButton, _gift, _timer)
};
}  // namespace game
