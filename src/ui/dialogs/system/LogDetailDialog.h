#pragma once
#include <string>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class InputField;

// Lets a tester describe what has happened, to go with a log. The back key does not close it.
class LogDetailDialog final : public DialogBase {
 public:
  void Initialize(Callback<std::string> onDetailSetSuccess);
  bool CloseByBackButton() override { return true; }

 private:
  void TrySetDetail();

  Ref<ActionButton> _continueButton;
  Ref<InputField> _inputField;
  Callback<std::string> _onDetailSetSuccess;
  FIELDS(DialogBase, _continueButton, _inputField)
};
}  // namespace game
