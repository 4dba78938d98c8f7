#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

// The trip is over, and these balls can be shot only now.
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
