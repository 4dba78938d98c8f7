#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Tells players without a team what teams are good for, and leads to the page where they are found.
class TeamTutorialDialog final : public DialogBase {
 public:
  // True after a few selected levels, if there is a connection and the player has no team.
  static bool ShouldShow(int currentLevel);
  void Initialize();

 private:
  Ref<ActionButton> _joinButton, _closeButton;
  FIELDS(DialogBase, _joinButton, _closeButton)
};
}  // namespace game
