#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class PrelevelBoosterButton;

// The end of a level that was not won: try again, or go home.
class LevelLostDialog : public DialogBase {
 public:
  static void Open();
  void Initialize();
  // Quits, like the close button.
  bool CloseByBackButton() override;

 protected:
  void PlayShowAnimation() override;

 private:
  void TryAgain();
  void Quit();

  Ref<ActionButton> _closeButton, _tryAgainButton;
  Ref<PrelevelBoosterButton> _timePrelevelButton, _lightningPrelevelButton;
  Ref<SceneObject> _heartContainer, _defaultView, _unlimitedLifeView;
  Subscription _screenChanged;
  FIELDS(DialogBase, _closeButton, _tryAgainButton, _timePrelevelButton, _lightningPrelevelButton, _heartContainer,
         _defaultView, _unlimitedLifeView)
};
}  // namespace game
