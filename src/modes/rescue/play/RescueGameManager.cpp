/*
 * Drives one try at a rescue level, from the building of its pile to the dialog at its end.
 * Initialize wires up the other services while physics is locked, and StartLevel sets things
 * going; from then on Update steps the clock, hints and sound, and picks the ending. A win or a
 * timeout changes _state, then plays an animation whose callback reaches WinLevel or LoseLevel,
 * while Quit goes to LoseLevel directly. The level runs only while _isEnabled is set and nobody
 * holds _pause.
 */
#include "modes/rescue/play/RescueGameManager.h"

#include <AudioTags.h>
#include <RescueLevel/RescueLevelData.pb.h>

#include "analytics/attribution/AppsFlyerService.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/home/RescueLevelLostDialog.h"
#include "modes/rescue/home/RescueLevelWonDialog.h"
#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/pile/RescueItemSpawnerService.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/pile/RescueMovementAudioService.h"
#include "modes/rescue/play/RescueGameTimerService.h"
#include "modes/rescue/play/RescueGameplayAnalyticsService.h"
#include "modes/rescue/play/RescueGameplayUIService.h"
#include "modes/rescue/play/RescueHintService.h"
#include "modes/rescue/play/RescueLevelInputService.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "modes/rescue/play/RescueRecords.h"
#include "modes/rescue/scenery/RescueGameplayAnimatedObjectsService.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(RescueGameManager);

static constexpr float StingerFade = 0.2f;

void RescueGameManager::Initialize(const RescueLevelData& level) {
  RescueGameplayPhysicsService::Instance().LockPhysics(true);
  auto& board = RescueLevelLayoutBuilder::Instance();
  // Has to come before the calls below, which read the layout data of the board.
  board.RebuildBoard();
  RescueGameplayAnimatedObjectsService::Instance().Initialize(board.LayoutData(), level);
  _winCondition = RescueLevelWinConditionFactory::Create(board.LayoutData(), level);
  RescueItemSpawnerService::Instance().Initialize(board.LayoutData().SpawnConfig, level);
  RescueHintService::Instance().Initialize();
  RescueGameTimerService::Instance().SetTimerData(level.duration());

  const auto onFocusChanged = [](bool focusIn) {
    if (!focusIn) RescueGameplayUIService::Instance().TryShowPauseDialog();
  };
  _focusChanged = FocusService::Instance().Subscribe({this, onFocusChanged});
  const auto onMatched = [](const std::vector<RescueLevelMatchItem*>& matched) {
    RescueItemSpawnerService::Instance().OnMatchCompleted(matched);
  };
  _subscriptions.push_back(RescueMatchService::Instance().OnMatchCompleted.Subscribe({this, onMatched}));
  auto& dialogs = DialogService::Instance();
  _subscriptions.push_back(dialogs.OnDialogShown.Subscribe({this, [this] { OnDialogShown(); }}));
  _subscriptions.push_back(dialogs.OnDialogClosed.Subscribe({this, [this] { OnDialogClosed(); }}));
  _subscriptions.push_back(Physics::Instance().Tick.Subscribe({this, [this] { PhysicsTick(); }}));
  // Dialogs opened before the subscription above sent no event here, so each gets its hold now.
  // Without it the level would run beneath them.
  for (int i = 0; i < dialogs.DialogCount(); ++i) OnDialogShown();  // one that nobody can close
  RescueFeatureService::Instance().OnRescueStart();
}
void RescueGameManager::Destroy() {
  // With this off, Update returns before it would use the win condition, and an animation callback
  // that comes late does nothing.
  _isEnabled = false;
  _winCondition = nullptr;
  _subscriptions.clear();
  _focusChanged = {};
}

void RescueGameManager::StartLevel() {
  RescueGameplayPhysicsService::Instance().LockPhysics(false);
  _isEnabled = true;
  _state = RescueGameState::Playing;
  RescueGameplayAnalyticsService::Instance().StartFpsMeter();
  // Needs the state set above. If a dialog is open already, this first step ends at the IsRunning
  // check.
  Update();
}

void RescueGameManager::Update() {
  UpdatePause();  // a PauseHold may have ended since the last frame
  if (!IsRunning() || _state != RescueGameState::Playing) return;
  auto& timer = RescueGameTimerService::Instance();
  timer.Step();
  RescueHintService::Instance().Update();
  RescueMovementAudioService::Instance().Step();
  // The win is checked first, so a captive who gets free in the very frame in which the time
  // reaches 0 is still saved.
  if (_winCondition->IsSatisfied())
    BeginWinSequence();
  else if (timer.GetRemainingTime() <= 0)
    BeginLoseSequence();
}
// While an ending is played, _isEnabled is still true: the animated objects go on moving, but the
// spawner is cleared instead of stepped. WinLevel and LoseLevel end both by clearing _isEnabled.
void RescueGameManager::PhysicsTick() {
  if (!IsRunning()) return;
  if (_state == RescueGameState::Playing)
    RescueItemSpawnerService::Instance().PhysicsTick();
  else
    RescueItemSpawnerService::Instance().Clear();
  RescueGameplayAnimatedObjectsService::Instance().PhysicsTick();
}
void RescueGameManager::LateUpdate() {
  if (IsRunning()) RescueGameplayAnimatedObjectsService::Instance().LateTick();
}

void RescueGameManager::BeginWinSequence() {
  LogManager::LogInfo(LogTag::RescueLevel, "Rescue level won! Playing the win animation.");
  // Leaving Playing keeps Update from stepping the timer or starting an ending again, and makes
  // CanPause and Quit refuse.
  _state = RescueGameState::Winning;
  RescueGameplayUIService::Instance().StopWarningSequence();
  _endingInput = RescueLevelInputService::Instance().HoldGameplayInput();
  RescueMatchService::Instance().ClearActiveItems();
  RescueHintService::Instance().StopHints();
  RescueMovementAudioService::Instance().Stop();
  AudioService::Instance().IncreaseStingerStop(StingerFade);
  GameAnalytics::SendRescueLevelEndEvt(true);
  RescueFeatureService::Instance().OnRescueWon();  // at once: the game may be closed before the animation ends
  RescueGameplayAnimatedObjectsService::Instance().PlayWinAnimation({this, [this] { WinLevel(); }});
}
void RescueGameManager::WinLevel() {
  // _isEnabled lets the end through once. It is cleared here, in LoseLevel and in Destroy, so a
  // second callback opens no second dialog.
  if (!_isEnabled) return;
  _isEnabled = false;
  _state = RescueGameState::Won;
  RescueGameplayAnalyticsService::Instance().SendFpsData();
  AppsFlyerService::Instance().SendEvent({.Name = "RescueLevelCompleted", .IsS2S = true});
  RescueLevelWonDialog::Open();
}

void RescueGameManager::BeginLoseSequence() {
  LogManager::LogInfo(LogTag::RescueLevel, "Rescue level lost! Playing the lose animation.");
  _state = RescueGameState::Losing;
  _endingInput = RescueLevelInputService::Instance().HoldGameplayInput();
  BeforeLevelLost();
  RescueMovementAudioService::Instance().Stop();
  AudioService::Instance().IncreaseStingerStop(StingerFade);
  AudioService::Instance().Play(AudioTag::Rescue_LevelFailed);
  RescueGameplayAnimatedObjectsService::Instance().PlayLoseAnimation(
      {this, [this] { LoseLevel(LevelEndReason::FailTime); }});
}
// Shared by the timeout and by Quit. Both start from Playing, so the fail is reported once. The
// frame rate is sent here, before the lose animation, whereas after a win WinLevel sends it when
// the animation is over.
void RescueGameManager::BeforeLevelLost() {
  RescueGameplayUIService::Instance().StopWarningSequence();
  RescueMatchService::Instance().ClearActiveItems();
  RescueHintService::Instance().StopHints();
  RescueFeatureService::Instance().OnRescueLevelFail();
  GameAnalytics::SendRescueLevelEndEvt(false);
  RescueGameplayAnalyticsService::Instance().SendFpsData();
}
void RescueGameManager::Quit() {
  // Tests the state and not CanPause, so that the player can also give up while the level is
  // paused, as from a dialog. During a win or lose animation it does nothing.
  if (_state != RescueGameState::Playing) return;
  BeforeLevelLost();
  LoseLevel(LevelEndReason::FailQuit);
}
void RescueGameManager::LoseLevel(LevelEndReason reason) {
  if (!_isEnabled) return;
  _isEnabled = false;
  _state = RescueGameState::Lost;
  RescueGameplayAnimatedObjectsService::Instance().OnLevelLost();
  RescueLevelLostDialog::Open(reason == LevelEndReason::FailTime);
}

// Listeners hear of a new pause at once. The end of a hold sends no word by itself: it is noticed
// by the next UpdatePause, in Update or OnDialogClosed.
RescueGameManager::PauseHold RescueGameManager::Pause() {
  PauseHold hold{_pause.Hold(), RescueLevelInputService::Instance().HoldGameplayInput()};
  UpdatePause();
  return hold;
}
bool RescueGameManager::CanPause() const {
  return IsRunning() && _state == RescueGameState::Playing;
}
void RescueGameManager::UpdatePause() {
  // Tells only of changes between paused and running. With two holds, the end of the first leaves
  // Paused() true, so nothing is sent until the second ends too.
  if (std::exchange(_isPaused, Paused()) == Paused()) return;
  if (Paused()) RescueMovementAudioService::Instance().Stop();
  OnPauseStateUpdated(Paused());
}
void RescueGameManager::OnDialogShown() {
  _dialogs.push_back(Pause());
  RescueMatchService::Instance().SetActiveMatchItemHighlights(false);
  RescueHintService::Instance().StopHints();
}
void RescueGameManager::OnDialogClosed() {
  // Holds are alike, so it doesn't matter which one goes; only their number counts. The check
  // covers a close for which no hold is stored.
  if (!_dialogs.empty()) _dialogs.pop_back();
  UpdatePause();
  if (_state == RescueGameState::Playing) RescueMatchService::Instance().SetActiveMatchItemHighlights(true);
}
}  // namespace game
