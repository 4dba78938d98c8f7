#pragma once
#include "engine/scene/RectFrame.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogTimer;

// Invites the player: the next won level brings him into the hunt.
class ItemHuntJoinDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  void Join();

  Ref<ActionButton> _joinButton, _infoButton, _closeButton;
  Ref<DialogTimer> _timer;
  Ref<RectFrame> _prize;  // of the winner
  FIELDS(DialogBase, _joinButton, _infoButton, _closeButton, _timer, _prize)
};
}  // namespace game
