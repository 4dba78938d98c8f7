#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class FadingAndFloatingText;
class PreferenceToggles;

// Pauses a level: the player can go on, leave, or change four settings.
class PauseDialog : public DialogBase {
 public:
  void Initialize(const Callback<>& onLevelPaused);

 protected:
  // The player wants to leave the level.
  virtual void Quit();

 private:
  void ShowFloatingText(std::string_view term);

  Ref<ActionButton> _closeButton, _homeButton, _resumeButton;
  Ref<PreferenceToggles> _toggles;
  Ref<FadingAndFloatingText> _floatingText;
  FIELDS(DialogBase, _closeButton, _homeButton, _resumeButton, _toggles, _floatingText)
};
}  // namespace game
