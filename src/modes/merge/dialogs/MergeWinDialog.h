#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Fireworks: the player has made the last thing of the merge event.
class MergeWinDialog final : public DialogBase {
 public:
  static MergeWinDialog& Open();
  void Initialize();
  bool CloseByBackButton() override { return false; }

 private:
  Routine PlayFireworks();
  Routine AskForTap();

  Ref<ActionButton> _tapToContinueButton;
  Ref<SceneObject> _tapToContinueText;
  FIELDS(DialogBase, _tapToContinueButton, _tapToContinueText)
};
}  // namespace game
