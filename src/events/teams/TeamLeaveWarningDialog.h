#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Asks a player who wants to leave his team whether he gives up what he has reached with it in an event. Each event has
// a template of its own, which shows what that is.
class TeamLeaveWarningDialog final : public DialogBase {
 public:
  static void Open(const std::string& path, const Callback<>& onAccepted);
  void Initialize(const Callback<>& onAccepted);

 private:
  Ref<ActionButton> _yesButton, _noButton, _quitButton;
  FIELDS(DialogBase, _yesButton, _noButton, _quitButton)
};
}  // namespace game
