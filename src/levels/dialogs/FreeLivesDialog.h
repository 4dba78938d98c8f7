#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Team mates give each other lives: leads the player to his team, or to one that he could join.
class FreeLivesDialog final : public DialogBase {
 public:
  static void Open(bool hasTeam);
  void Initialize();

 private:
  static void MoveToSocialPage();

  Ref<ActionButton> _actionButton, _closeButton;
  FIELDS(DialogBase, _actionButton, _closeButton)
};
}  // namespace game
