#pragma once
#include "foundation/scopes/ServiceScopeType.h"
#include "foundation/tasks/Task.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class Animator;
class AudioSource;
}  // namespace engine

namespace game {
class ActionButton;

// A short celebration of a won level, followed by what ShowNext opens. After the first levels the player can skip it.
class WonLogoDialog : public DialogBase {
 public:
  bool CloseByBackButton() override { return false; }

 protected:
  // The player can skip the dialog after `skipDelay` seconds.
  void Initialize(float skipDelay);
  void PlayShowAnimation() override;
  // The scope of its scene.
  virtual ServiceScopeType Scope() const = 0;
  // Called once, when the dialog has closed.
  virtual void ShowNext() = 0;
  // The jingle goes on after this dialog, until the returned callback is called.
  Callback<> EndOfSound() const;

 private:
  void Continue();

  Ref<Animator> _animator;
  Ref<ActionButton> _tapToContinueButton;
  float _skipDelay = 0;
  Task _continueTask, _audioTask, _skipTask;
  Ref<AudioSource> _sfxSource;
  FIELDS(DialogBase, _animator, _tapToContinueButton)
};
}  // namespace game
