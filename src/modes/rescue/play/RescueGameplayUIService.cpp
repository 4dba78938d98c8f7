/*
 * Shows the state of a rescue level around the board and opens the pause dialog. The timer service
 * pushes the time text and the warnings in, and the game manager stops the warnings at the end.
 * The service lives in a wider scope than one try, so BeginSession and ResetService mark where
 * tries begin and end.
 */
#include "modes/rescue/play/RescueGameplayUIService.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueGameplayHourglassAnimation.h"
#include "modes/rescue/play/RescuePauseDialog.h"
#include "system/CameraService.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RescueGameplayUIService);

namespace {
constexpr float PanelDepth = -10;
constexpr float WarningAlpha = 175 / 255.f, AlertAlpha = 0.15f;
constexpr float BandRatio = 0.22f;  // of the screen, on each side
}  // namespace

void RescueGameplayUIService::Initialize() {
  _pauseButton->AssignAction([] { RescueGameplayUIService::Instance().TryShowPauseDialog(); });
  _timerWarning.Initialize(_warningSprites, WarningAlpha);
  _failAlert.Initialize(_alertBands, AlertAlpha);
  _screenChanged = CameraService::Instance().KeepPlaced({this, [this] { FitScreen(); }});
}
void RescueGameplayUIService::FitScreen() {
  const auto& camera = CameraService::Instance();
  _topPanel->SetLocalPosition({0, camera.GetTopPosition(true), PanelDepth});
  const float width = camera.ScreenWidth(), height = camera.ScreenHeight();
  // The bands fade towards the middle, so each is drawn as the left one and turned to its side.
  const auto place = [&](size_t side, Vec3 at, Vec2 size) {
    _alertBands[side]->Object().SetLocalPosition(at);
    _alertBands[side]->SetSize(size);
  };
  // Puts the outer edge of each band on the screen's edge: its middle is 0.39 of the screen from
  // the centre, and half its width is 0.11, which makes 0.5.
  const float inwards = (1 - BandRatio) / 2;
  // Width and height are swapped because this band is turned by a quarter. On a screen of 10 by 20
  // it is 4.4 deep and 10 long, with its middle at y = 7.8.
  place(0, {0, height * inwards, 0}, {height * BandRatio, width});
  place(1, {0, -height * inwards, 0}, {height * BandRatio, width});
  place(2, {-width * inwards, 0, 0}, {width * BandRatio, height});
  place(3, {width * inwards, 0, 0}, {width * BandRatio, height});
}

void RescueGameplayUIService::BeginSession() {
  // The hourglass listens to the manager of the current try, so it must subscribe anew for each
  // one.
  _hourglassAnimation->Initialize();
}
void RescueGameplayUIService::ResetService() {
  // Cuts the warning off at once, unlike StopWarningSequence, which lets the cycle finish.
  _timerWarning.StopTimerAnimation();
  _failAlert.Reset();
}

void RescueGameplayUIService::ShowTime(const std::string& text) {
  _timerText->SetText(text);
}
void RescueGameplayUIService::PlayWarningSequence(bool loop) {
  _timerWarning.StartTimerAnimation(loop);
  _failAlert.StartTimerAnimation(loop);
}
void RescueGameplayUIService::StopWarningSequence() {
  _timerWarning.StopTimerAnimationAfterThisCycle();
  _failAlert.StopTimerAnimationAfterThisCycle();
  _hourglassAnimation->OnGameTimerStopped(true);
}

bool RescueGameplayUIService::TryShowPauseDialog() {
  const auto* level = RescueGameManager::Find();
  // CanPause is false while a pause is held, so losing the focus under an open dialog doesn't open
  // another one.
  if (!level || !level->CanPause()) return false;
  DialogService::Instance().OpenDialog<RescuePauseDialog>("Dialogs/Rescue/RescuePauseDialog", Callback<>());
  return true;
}
void RescueGameplayUIService::ShowFloatingMessage(const std::string& message) {
  _floatingText->SetText(message);
  _floatingText->DoAnimation(true);
}
}  // namespace game
