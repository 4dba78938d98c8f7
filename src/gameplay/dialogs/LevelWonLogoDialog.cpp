#include "gameplay/dialogs/LevelWonLogoDialog.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/dialogs/LevelWonDialog.h"
#include "player/InventoryService.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LevelWonLogoDialog);

namespace {
constexpr int LastLevelWithoutSkip = 5;
constexpr float FallSoundTime = 1.8333334f, Duration = 2.2833333f;
}  // namespace

void LevelWonLogoDialog::Open(int starCount) {
  DialogService::Instance().OpenDialog<LevelWonLogoDialog>("Dialogs/LevelWonLogoDialog", starCount);
}

void LevelWonLogoDialog::Initialize(int starCount) {
  _starCount = starCount;
  _tapToContinueButton->Object().SetActive(InventoryService::Instance().CurrentLevel() > LastLevelWithoutSkip);
  _tapToContinueButton->AssignAction({this, [this] {
                                        _showLevelWonDialogTask.Destroy();
                                        _audioTask.Destroy();
                                        ShowLevelWonDialog();
                                      }});
}

void LevelWonLogoDialog::PlayShowAnimation() {
  OnShowAnimationCompleted();
  _animator->Play("Play");
  auto& scopes = ScopeManager::Instance();
  constexpr auto scope = ServiceScopeType::GameplayScope;
  _sfxSource =
      &SceneObject::Create("LevelWonSfxSource", &scopes.GetServiceScope(scope)->ScopeObject()).Add<AudioSource>();
  AudioService::Instance().PlayExternal(*_sfxSource, AudioTag::Gameplay_UI_Level_Won_Logo, false);
  _audioTask = scopes.CreateTask(
      scope,
      WaitAndInvoke([] { AudioService::Instance().Play(AudioTag::Gameplay_UI_Level_Won_Logo_Fall); }, FallSoundTime));
  _showLevelWonDialogTask = scopes.CreateTask(scope, WaitAndInvoke({this, [this] { ShowLevelWonDialog(); }}, Duration));
}

void LevelWonLogoDialog::ShowLevelWonDialog() {
  Close();
  const Callback<> endSound{_sfxSource.Get(), [source = _sfxSource] {
                              if (auto* audio = AudioService::Find()) audio->RemoveExternal(source);
                              source->Object().Destroy();
                            }};
  DialogService::Instance().OpenDialog<LevelWonDialog>("Dialogs/LevelWonDialog", _starCount, endSound);
}
}  // namespace game
