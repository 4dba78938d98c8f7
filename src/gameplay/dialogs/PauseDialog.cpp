#include "gameplay/dialogs/PauseDialog.h"

#include "database/dao/GeneralDao.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/dialogs/QuitLevelDialog.h"
#include "startup/AudioService.h"
#include "startup/CameraService.h"
#include "startup/HapticFeedbackService.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogToggle.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PauseDialog);

namespace {
constexpr int EasterEggTaps = 21;
constexpr float FloatingTextHeight = 4.5f;
}  // namespace

void PauseDialog::Initialize(const Callback<>& onLevelPaused) {
  InitializeToggles();
  for (const auto& button : {_resumeButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
  _homeButton->AssignAction({this, [this] { Quit(); }});
  _screwButton->AssignAction({this, [this] { PlayEasterEgg(); }});
  onLevelPaused();
}

void PauseDialog::InitializeToggles() {
  const auto place = [](DialogToggle& toggle, float x) {
    toggle.Object().SetLocalPosition({x, 0.02f, 0});
    toggle.Object().SetLocalScale(0.9f);
  };
  place(*_musicToggle, -2.8f);
  place(*_sfxToggle, -0.94f);
  place(*_hapticToggle, 0.94f);

  auto& audio = AudioService::Instance();
  _musicToggle->Initialize(audio.MusicEnabled(), {this, [this](bool on) {
                                                    AudioService::Instance().SetMusicEnabled(on);
                                                    ShowFloatingText(on ? "music_on" : "music_off");
                                                  }});
  _sfxToggle->Initialize(audio.SfxEnabled(), {this, [this](bool on) {
                                                AudioService::Instance().SetSfxEnabled(on);
                                                ShowFloatingText(on ? "sound_on" : "sound_off");
                                              }});
  const auto& haptics = HapticFeedbackService::Instance();
  _hapticToggle->Initialize(haptics.Enabled(), {this, [this](bool on) {
                                                  auto& service = HapticFeedbackService::Instance();
                                                  if (!service.Available()) return ShowFloatingText("haptic_disabled");
                                                  service.SetEnabled(on);
                                                  ShowFloatingText(on ? "haptic_on" : "haptic_off");
                                                }});
  if (!haptics.Available()) _hapticToggle->Disable();
  _hintToggle->Initialize(GeneralPreferences::HintEnabled(), {this, [this](bool on) {
                                                                GeneralPreferences::SetHintEnabled(on);
                                                                ShowFloatingText(on ? "hint_on" : "hint_off");
                                                              }});
}
void PauseDialog::ShowFloatingText(std::string_view term) {
  _floatingText->SetPosition(Object().Position() + Object().Up() * FloatingTextHeight);
  _floatingText->SetText(FastLocalize::Get(term));
  _floatingText->DoAnimation(false);
}

void PauseDialog::Quit() {
  Close();
  auto& dialog = DialogService::Instance().CreateDialog<QuitLevelDialog>("Dialogs/QuitLevelDialog");
  dialog.Initialize();
  dialog.Show();
}

// Whoever keeps turning the screw gets to see the title come off.
void PauseDialog::PlayEasterEgg() {
  Tween::TurnBy(_screwButton->Object(), {0, 0, 90}, 0.1f);
  if (++_easterEggCounter != EasterEggTaps) return;
  Sequence fall = Sequence::Create(this);
  constexpr struct {
    float Degrees, Seconds;
  } swings[] = {{57.5f, 0.5f}, {-28.75f, 0.35f}, {14.375f, 0.295f}, {-7.1875f, 0.215f}, {0, 0.165f}};
  for (const auto [degrees, seconds] : swings)
    fall.Append(Tween::TurnLocalTo(*_titlePivot, FromEuler({0, 0, degrees}), seconds).SetEase(Ease::InOutSine));
  fall.Interval(0.35f).Append(
      Tween::MoveLocalTo(*_titlePivot, Axis::Y, CameraService::Instance().GetBottomPosition(false) - 10, 0.6f)
          .SetEase(Ease::InSine));
}
}  // namespace game
