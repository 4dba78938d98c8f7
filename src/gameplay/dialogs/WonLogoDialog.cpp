/*
 * Plays the logo of a won level with its sounds, then closes and calls ShowNext. The timer and the
 * tap button both end in Continue. Initialize has to come before PlayShowAnimation, which reads
 * the skip delay.
 */
#include "gameplay/dialogs/WonLogoDialog.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "player/InventoryService.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
constexpr int LastLevelWithoutSkip = 5;
constexpr float FallSoundTime = 1.8333334f, Duration = 2.2833333f;
}  // namespace

void WonLogoDialog::Initialize(float skipDelay) {
  _skipDelay = skipDelay;
  _tapToContinueButton->Object().SetActive(false);
  _tapToContinueButton->AssignAction({this, [this] { Continue(); }});
}

void WonLogoDialog::PlayShowAnimation() {
  OnShowAnimationCompleted();
  _animator->Play("Play");
  auto& scopes = ScopeManager::Instance();
  // The source belongs to the scope's object and not to the dialog, so the jingle can outlast it.
  // EndOfSound gives out the callback that destroys it.
  _sfxSource =
      &SceneObject::Create("LevelWonSfxSource", &scopes.GetServiceScope(Scope())->ScopeObject()).Add<AudioSource>();
  AudioService::Instance().PlayExternal(*_sfxSource, AudioTag::Gameplay_UI_Level_Won_Logo, false);
  const auto playFall = [] { AudioService::Instance().Play(AudioTag::Gameplay_UI_Level_Won_Logo_Fall); };
  _audioTask = scopes.CreateTask(Scope(), WaitAndInvoke(playFall, FallSoundTime));
  _continueTask = scopes.CreateTask(Scope(), WaitAndInvoke({this, [this] { Continue(); }}, Duration));
  // Up to level 5 the button stays hidden, as Initialize left it, and only the timer continues.
  if (InventoryService::Instance().CurrentLevel() <= LastLevelWithoutSkip) return;
  const auto allowSkip = [this] { _tapToContinueButton->Object().SetActive(true); };
  if (_skipDelay > 0)
    _skipTask = scopes.CreateTask(Scope(), WaitAndInvoke({this, allowSkip}, _skipDelay));
  else
    allowSkip();
}

void WonLogoDialog::Continue() {
  // Stops what is still pending: after a skip at 1 second, the fall sound due at 1.83 seconds
  // doesn't play.
  for (Task* task : {&_continueTask, &_audioTask, &_skipTask}) task->Destroy();
  Close();
  ShowNext();
}

Callback<> WonLogoDialog::EndOfSound() const {
  // Captures the source instead of the dialog, which may be gone by the time this is called.
  return {_sfxSource.Get(), [source = _sfxSource] {
    if (auto* audio = AudioService::Find()) audio->RemoveExternal(source);
    source->Object().Destroy();
  }};
}
}  // namespace game
