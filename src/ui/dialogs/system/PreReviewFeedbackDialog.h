#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class InputField;

// Lets a player who does not like the game write why.
class PreReviewFeedbackDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _confirmButton, _quitButton;
  Ref<InputField> _feedbackText;
  FIELDS(DialogBase, _confirmButton, _quitButton, _feedbackText)
};
}  // namespace game
