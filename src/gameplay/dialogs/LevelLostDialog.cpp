#include "gameplay/dialogs/LevelLostDialog.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "levels/data/LevelDataService.h"
#include "levels/dialogs/EventBottomDialogService.h"
#include "levels/dialogs/PrelevelBoosterButton.h"
#include "levels/session/LevelStartUtils.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/LifeService.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LevelLostDialog);

void LevelLostDialog::Open() {
  DialogService::Instance().OpenDialog<LevelLostDialog>("Dialogs/LevelLostDialog");
}

void LevelLostDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { Quit(); }});
  _tryAgainButton->AssignAction({this, [this] { TryAgain(); }});
  _screenChanged = GameplayUIService::Instance().TopPanel().KeepOnSettingsButton(_closeButton->Object());
  _timePrelevelButton->Initialize(InventoryType::TimeBooster);
  _lightningPrelevelButton->Initialize(InventoryType::LightningBooster);
  AudioService::Instance().IncreaseStingerStop(0.2f);
  AudioService::Instance().Play(AudioTag::UI_LevelFailed);

  const bool hasUnlimitedLives = LifeService::Instance().State() == LifeState::Unlimited;
  _defaultView->SetActive(!hasUnlimitedLives);
  _unlimitedLifeView->SetActive(hasUnlimitedLives);
  const auto beat = [this](float scale, float seconds, Ease ease) {
    return Tween::ScaleTo(*_heartContainer, scale, seconds).SetEase(ease);
  };
  Sequence::Create(this)
      .Append(beat(1.15f, 0.15f, Ease::OutSine))
      .Append(beat(0.95f, 0.15f, Ease::OutSine))
      .Append(beat(1.05f, 0.12f, Ease::InOutSine))
      .Append(beat(1, 0.12f, Ease::InOutSine))
      .Interval(0.95f)
      .SetLoops(-1);
  EventBottomDialogService::Instance().RegisterDialog(*this, 5.5f);
}

void LevelLostDialog::PlayShowAnimation() {
  OnShowAnimationCompleted();
  // It lies where the offer before had its own, and the second of two quick taps there must not lead home.
  constexpr float doubleTap = 0.5f;
  _closeButton->SetBusy(true);
  Sequence::Create(this).Interval(doubleTap).Call({this, [this] { _closeButton->SetBusy(false); }});
  EventBottomDialogService::Instance().TryPlayShowAnimation(0.25f);
}

void LevelLostDialog::TryAgain() {
  if (!LevelDataService::Instance().LoadCurrentLevel()) return Quit();
  PrelevelBoosterService::Instance().SetBoostersForNextSession(_timePrelevelButton->IsSelected(),
                                                               _lightningPrelevelButton->IsSelected());
  LevelStartUtils::TryPlayLevel(ShownFromType::LevelRetry);
}
bool LevelLostDialog::CloseByBackButton() {
  Quit();
  return true;
}
void LevelLostDialog::Quit() {
  Close();
  Scenes::Instance().OpenMainScene();
}
}  // namespace game
