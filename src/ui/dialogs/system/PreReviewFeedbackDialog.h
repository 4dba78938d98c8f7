#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class InputField;

// Who does not like the game can say why.
class PreReviewFeedbackDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _confirmButton, _quitButton;
  Ref<InputField> _feedbackText;
  FIELDS(DialogBase, _confirmButton, _quitButton, _feedbackText)
};
}  // namespace game
