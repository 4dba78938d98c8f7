#pragma once
#include "foundation/tasks/Task.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class Animator;
class AudioSource;
}  // namespace engine

namespace game {
class ActionButton;

// A short celebration of a won level; the stars and the time left follow in a dialog of their own.
class LevelWonLogoDialog : public DialogBase {
 public:
  static void Open(int starCount);
  void Initialize(int starCount);
  bool CloseByBackButton() override { return false; }

 protected:
  void PlayShowAnimation() override;

 private:
  void ShowLevelWonDialog();

  Ref<Animator> _animator;
  Ref<ActionButton> _tapToContinueButton;
  int _starCount = 0;
  Task _showLevelWonDialogTask, _audioTask;
  Ref<AudioSource> _sfxSource;  // plays on below the next dialog
  FIELDS(DialogBase, _animator, _tapToContinueButton)
};
}  // namespace game
