#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ButtonWithLoadingView;
class ActionButton;
class DialogTimer;

// Invites the player, and through him his team. Who has none first looks for one.
class TeamBattleJoinDialog final : public DialogBase {
 public:
  void Initialize();
  void Close(bool animate = true) override;
  void Destroyed() override;

 private:
  // `isWanted`: by the large button, not by closing it.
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
