#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

// Warns a player who leaves the board after the trip's end: the balls that he still has can be shot only now.
class SpaceTripQuitWarningDialog final : public DialogBase {
 public:
  static void Open(int ballAmount, Callback<> onQuit);

 private:
  void Initialize(int ballAmount, Callback<> onQuit);

  Ref<ActionButton> _closeButton, _stayButton, _quitButton;
  Ref<TypesetterTemplate> _ballAmountText;
  FIELDS(DialogBase, _closeButton, _stayButton, _quitButton, _ballAmountText)
};
}  // namespace game
