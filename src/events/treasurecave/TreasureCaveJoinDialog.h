#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class DialogTimer;
class TypesetterTemplate;

// Invites the player into the treasure cave.
class TreasureCaveJoinDialog final : public DialogBase {
 public:
  // `isTutorial`: the player's first time, when closing the dialog leads into the cave as well.
  void Initialize(bool isTutorial);
  bool CloseByBackButton() override;

 private:
  void Join();
  void TryJoinChallenge();

  bool _isTutorial = false, _isJoining = false;
  Ref<ButtonWithLoadingView> _joinButton;
  Ref<ActionButton> _closeButton;
  Ref<DialogTimer> _timer;
  Ref<TypesetterTemplate> _grandPrizeCoinAmount, _infoText;
  FIELDS(DialogBase, _joinButton, _closeButton, _timer, _grandPrizeCoinAmount, _infoText)
};
}  // namespace game
