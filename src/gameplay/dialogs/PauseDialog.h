#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogToggle;
class FadingAndFloatingText;

// Stops a level: go on, leave, and four switches.
class PauseDialog : public DialogBase {
 public:
  void Initialize(const Callback<>& onLevelPaused);

 protected:
  // The player wants to leave the level.
  virtual void Quit();

 private:
  void InitializeToggles();
  void ShowFloatingText(std::string_view term);
  void PlayEasterEgg();

  Ref<ActionButton> _closeButton, _homeButton, _resumeButton, _screwButton;
  Ref<DialogToggle> _musicToggle, _sfxToggle, _hapticToggle, _hintToggle;
  Ref<FadingAndFloatingText> _floatingText;
  Ref<SceneObject> _titlePivot;
  int _easterEggCounter = 0;
  FIELDS(DialogBase, _closeButton, _homeButton, _resumeButton, _screwButton, _musicToggle, _sfxToggle, _hapticToggle,
         _hintToggle, _floatingText, _titlePivot)
};
}  // namespace game
