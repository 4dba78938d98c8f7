#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ButtonWithLoadingView;
class ActionButton;
class DialogTimer;

// Invites the player, and through him his team. A player without a team first looks for one.
class TeamBattleJoinDialog final : public DialogBase {
 public:
  void Initialize();
  void Close(bool animate = true) override;
  bool CloseByBackButton() override;  // like the close button
  void Destroyed() override;

 private:
  // `isWanted`: the player has pressed the join button, and not closed the dialog.
  void Join(bool isWanted);
  void Fail();

  Ref<ButtonWithLoadingView> _joinButton;
  Ref<ActionButton> _closeButton;
  Ref<DialogTimer> _timer;
  Ref<TextRenderer> _infoText;
  bool _isFirstJoin = false;
  Sequence _waiting;
  FIELDS(DialogBase, _joinButton, _closeButton, _timer, _infoText)
};
}  // namespace game
