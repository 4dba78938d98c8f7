#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;

// Invites the player to win balls with his team, or first to look for one.
class TeamChestJoinDialog final : public DialogBase {
 public:
  // `isFromChat`: closing the dialog leads back to the chat.
  void Initialize(bool isFromChat);
  bool CloseByBackButton() override;  // like the close button

 private:
  Ref<ActionButton> _joinButton, _closeButton;
  Ref<DialogTimer> _timer;
  Ref<TextRenderer> _infoText;
  FIELDS(DialogBase, _joinButton, _closeButton, _timer, _infoText)
};
}  // namespace game
