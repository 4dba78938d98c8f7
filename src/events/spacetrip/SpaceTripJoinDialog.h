#pragma once
#include "engine/core/Routines.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogTimer;
class LoadingAnimationContainer;

// Invites the player to a new space trip. Both buttons join, also the one that closes the dialog, and the back key.
class SpaceTripJoinDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  bool CloseByBackButton() override;

 private:
  void Join();
  Routine WaitUntilJoined();
  void Leave(const char* message);

  Ref<ActionButton> _joinButton, _closeButton;
  Ref<LoadingAnimationContainer> _loadingAnimationContainer;
  Ref<SceneObject> _startText;
  Ref<DialogTimer> _timer;
  FIELDS(DialogBase, _joinButton, _closeButton, _loadingAnimationContainer, _startText, _timer)
};
}  // namespace game
