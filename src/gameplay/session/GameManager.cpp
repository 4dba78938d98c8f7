/*
 * Turns the clock and the movements of one try at a level into its outcome. Update steps the
 * timer, hints and super ball generator, while finished movements lead to
 * OnItemRepositionSequenceCompleted, which picks between a win, a space offer and a time offer.
 * Leaving the Playing state stops the clock and further decisions, and ContinueLevel restores it.
 * SetupLevel has to build the level before StartLevel or ResumeLevel releases physics and lets
 * Update work. Dialogs pause the try through a counted lock, so their shown and closed events must
 * stay paired.
 */
#include "gameplay/session/GameManager.h"

#include "LevelData.pb.h"
#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/analytics/LevelRecords.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/LevelService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/dialogs/LevelWonLogoDialog.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hints/HintService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/offers/EgoCountService.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/LevelDataService.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/ClaimService.h"
#include "player/UserService.h"
#include "superball/level/SuperBallGeneratorService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(GameManager);

namespace {
constexpr float WonDialogDelay = 1.25f, StingerFade = 0.2f;
}  // namespace

void GameManager::Initialize() {
  GameplayBoardService::Instance().Initialize();
  MatchService::Instance().Initialize();
  HintService::Instance().Initialize();
  SuperBallGeneratorService::Instance().Initialize();
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focusIn) { OnFocusChanged(focusIn); }});
  auto& dialogs = DialogService::Instance();
  _subscriptions.push_back(dialogs.OnDialogShown.Subscribe({this, [this] { OnDialogShown(); }}));
  _subscriptions.push_back(dialogs.OnDialogClosed.Subscribe({this, [this] { OnDialogClosed(); }}));
  // A dialog that nobody can close may be open before the level.
  for (int i = 0; i < dialogs.DialogCount(); ++i) OnDialogShown();
  // Update reaches services of the gameplay scope, such as physics, so it has to stop working once
  // that scope is gone.
  const auto onScopeDestroyed = [this](ServiceScopeType scope) {
    if (scope == ServiceScopeType::GameplayScope) _isAvailable = false;
  };
  _subscriptions.push_back(ScopeManager::Instance().OnScopeDestroyed.Subscribe({this, onScopeDestroyed}));
}
// The subscriptions are released here because their callbacks capture this object.
void GameManager::Destroy() {
  _state = GameState::Undefined;
  _subscriptions.clear();
  _focusChanged = {};
}

// Physics is locked before the board is built and is still locked on return; StartLevel or
// ResumeLevel releases it. Goals and timer are filled only after the board was created. Without
// level data the method returns and leaves the result untouched.
Routine GameManager::SetupLevel(bool isResumingFromSaveState, StepwiseResult<bool> result) {
  const auto& levels = LevelDataService::Instance();
  const LevelData* levelData = levels.LevelData();
  GameplayPhysicsService::Instance().LockPhysics(true);
  if (!levelData) co_return;
  co_await LevelService::Instance().CreateLevel(levels.LevelBaseData(), levelData, !isResumingFromSaveState, result);
  if (!result.Result()) co_return;
  GoalService::Instance().CreateGoals(*levelData);
  GameTimerService::Instance().SetTimerData(*levelData);
  GameplayUIService::Instance().BottomPanel().UpdateItemContainerShadows(false);
  if (isResumingFromSaveState) UserService::Instance().OnLevelResume();
}

void GameManager::StartLevel() {
  // Not earlier: if the game ended while the level loads, there would be no save to resume, and the streak would be
  // lost.
  UserService::Instance().OnLevelStart();
  // Releasing the lock also switches the simulation on and schedules its stop after the default
  // five seconds, so the heap has that long to settle.
  GameplayPhysicsService::Instance().LockPhysics(false);
  // This flag and the Playing state must both be set before the Update call below, which would
  // otherwise return without stepping the timer.
  _isAvailable = true;
  _state = GameState::Playing;
  PrelevelBoosterService::Instance().TryCreateWinStreakBoosters();
  PrelevelBoosterService::Instance().TryUseBoosters();
  GameplayAnalyticsService::Instance().StartFpsMeter();
  Update();
}
void GameManager::ResumeLevel(bool isLightningComing) {
  GameplayPhysicsService::Instance().LockPhysics(false);
  GameplayAnalyticsService::Instance().ResumeFpsMeter();
  _isAvailable = true;
  _state = GameState::Playing;
  GameplayUIService::Instance().UpdateView();
  // The restored tray may already be full, the goals collected or the time used up, so the usual
  // decision is made once now. It can leave Playing for a win or an offer, and then neither the
  // boosters nor the pause dialog may follow.
  OnItemRepositionSequenceCompleted();
  if (_state != GameState::Playing) return;
  if (isLightningComing)
    GameplayPrelevelBoosterService::Instance().PlayPrelevelBoosters(true, false);
  else
    GameplayUIService::Instance().TryShowPauseDialog();
}

// The views are refreshed even while the level is paused or an offer is open; the clock, hints and
// super ball generator stand still. The time offer is checked after the timer step, so it sees the
// time that is left after it.
void GameManager::Update() {
  if (!_isAvailable) return;
  if (!GameplaySceneStateService::Instance().IsUiViewUpdateLocked() &&
      !GameplayPhysicsService::Instance().IsPhysicsLocked())
    CameraService::Instance().UpdateCameraRotation(ServiceScopeType::GameplayScope, true,
                                                   GameplayBoardService::Instance().GetMaxY());
  GameplayUIService::Instance().UpdateView();
  if (!IsPlaying() || _isPaused) return;
  GameTimerService::Instance().Step();
  HintService::Instance().Update();
  SuperBallGeneratorService::Instance().Step();
  if (ShouldShowTimeOffer()) ShowTimeOffer();
}

bool GameManager::ShouldShowTimeOffer() const {
  const auto& timer = GameTimerService::Instance();
  const auto& state = GameplaySceneStateService::Instance();
  // Having no time left is not enough. A frozen timer, an item on its way, time about to be added
  // or a win in progress holds the offer back. Update asks again, so the offer is delayed and not
  // lost.
  return timer.GetRemainingTime() <= 0 && !timer.IsFrozen() && !state.ItemRepositioning.IsLocked() &&
         !state.IsTimeOfferBlocked() && GoalService::Instance().DoesRemainingGoalExist();
}

void GameManager::OnItemRepositionSequenceCompleted() {
  if (!IsPlaying()) return;
  // A win comes first, even while items move: goals count down as soon as an item is tapped.
  if (!GoalService::Instance().DoesRemainingGoalExist()) {
    GameplayAnalyticsService::Instance().UnregisterLastCollectedGoalItemsFromHolderOnLevelWin();
    return WinLevel();
  }
  const auto& state = GameplaySceneStateService::Instance();
  // While other items still move, the tray is not judged; the arrival that finds no hold left
  // decides.
  if (state.ItemRepositioning.IsLocked()) return;
  const auto& tray = MatchService::Instance();
  if (!tray.DoesUsableCellExists()) {
    // A full tray with a match coming is about to get room, so no offer is due.
    if (tray.DoesUpcomingMatchExist())
      return LogManager::LogError(LogTag::Level, "Tried to show space offer while there is an upcoming match!");
    if (state.AreLastGoalsBeingDestroyed()) return;  // the level is about to be won and needs no room
    if (!state.EgoSpaceLock.IsLocked()) return ShowSpaceOffer();
    LogManager::LogWarning(LogTag::Level, "Tried to show space offer while ego space lock is active!");
    // This may have been the last arrival. Without the task nothing would judge the full tray
    // again after the lock is released, and the player could be stuck.
    ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, CheckAgainAfterEgoLock());
  } else if (!_isPaused && ShouldShowTimeOffer()) {
    ShowTimeOffer();
  }
}
// Looks once per frame until the lock is free and then repeats the whole decision instead of
// opening the offer, because the tray may have been cleared or the goals met meanwhile. If play
// has stopped by then, the repeated call returns at its first check.
Routine GameManager::CheckAgainAfterEgoLock() {
  while (GameplaySceneStateService::Instance().EgoSpaceLock.IsLocked()) co_await NextFrame();
  LogManager::LogWarning(LogTag::Gameplay, "Triggering OnItemRepositionCompleted after EgoSpaceLock is cleared!");
  OnItemRepositionSequenceCompleted();
}

void GameManager::ShowTimeOffer() {
  // The state changes before the dialog opens. The remaining time is still zero, so a state left
  // at Playing could let Update open a second offer.
  _state = GameState::TimeOffer;
  GameplayUIService::Instance().ShowEgoTimeDialog({this, [this] { ContinueLevel(); }},
                                                  {this, [this] { LoseLevel(LevelEndReason::FailTime); }});
  // Counted when the offer is shown, before the player has answered.
  EgoCountService::Instance().TryIncreaseTimeEgoCount();
  OnPauseStateUpdated(true);
}
void GameManager::ShowSpaceOffer() {
  _state = GameState::SpaceOffer;
  GameplayUIService::Instance().ShowEgoSpaceDialog({this, [this] { ContinueLevel(); }},
                                                   {this, [this] { LoseLevel(LevelEndReason::FailSpace); }});
  EgoCountService::Instance().TryIncreaseSpaceEgoCount();
  OnPauseStateUpdated(true);
}
// Adds neither time nor room. Whoever sells the offer must supply them or hold the matching lock,
// or the same offer comes back: with the time still at zero, ShouldShowTimeOffer can be true in
// the next Update.
void GameManager::ContinueLevel() {
  _state = GameState::Playing;
  OnPauseStateUpdated(false);
}

void GameManager::WinLevel() {
  LogManager::LogInfo(LogTag::Level, "Level won!");
  // Set first, so that an item that arrives later returns at the IsPlaying check and the win is
  // counted once.
  _state = GameState::Won;
  FailCounts::MarkAsPlaying();
  // The player may have opened the pause dialog while the last goal items were on their way. He cannot leave a won
  // level.
  DialogService::Instance().CloseAllDialogsSilent();
  // The count includes the current try: 1 gives 0 and marks a first try, 3 gives two earlier
  // tries. The lower bound keeps a count of 0 from becoming -1.
  const int tryCount = std::max(UserService::Instance().TryCount() - 1, 0);
  const int stars = GameTimerService::Instance().CalculateStarCount();
  const LevelData* level = LevelDataService::Instance().LevelData();
  const LevelWinData win{
      .LevelDifficulty = level ? level->difficulty() : 0, .Stars = stars, .IsFirstTry = tryCount == 0};
  GameplayInputService::Instance().TryClearCurrentHighlightedItem();
  GameAnalytics::SendLevelEndData(LevelEndReason::Win, stars);
  GameplayAnalyticsService::Instance().SendFpsData();
  GameplayInputService::Instance().LockGameplayInput(true);
  AudioService::Instance().IncreaseStingerStop(StingerFade);
  // Captures locals by reference, so it is valid only until WinLevel returns, and ClaimReward has
  // to call it before that.
  const auto countWin = [&] {
    UserService::Instance().OnLevelWon(stars, tryCount);
    GameplayActionService::Instance().OnLevelWon(win);
  };
  ClaimService::Instance().ClaimReward({InventoryType::Life, 1}, countWin);  // beginning the level has cost one
  OnPauseStateUpdated(true);
  // The dialog opens after this method has returned, which is why the stars are captured by value.
  ScopeManager::Instance().CreateTask(
      ServiceScopeType::GameplayScope,
      WaitAndInvoke({this, [stars] { LevelWonLogoDialog::Open(stars); }}, WonDialogDelay));
}

// Reached from both declined offers and from Quit. The state is set first, so Update stops the
// clock and OnFocusChanged no longer marks the level as left. If a treasure cave challenge is
// lost, its dialog comes first and opens the usual one from its callback.
void GameManager::LoseLevel(LevelEndReason reason) {
  LogManager::LogInfo(LogTag::Level, "Level lost! Reason: {0}", EnumName(reason));
  _state = GameState::Lost;
  FailCounts::MarkAsPlaying();
  FailCounts::Count(reason, GameTimerService::Instance().GetElapsedTime());
  GameAnalytics::SendLevelEndData(reason, 0);
  GameplayAnalyticsService::Instance().SendFpsData();

  DynamicLevelService::OnLevelFailed(reason);
  UserService::Instance().OnLevelLost();
  if (TreasureCaveEventService::Instance().IsChallengeLost())
    TreasureCaveDialogs::ShowLoseDialog([] { LevelLostDialog::Open(); });
  else
    LevelLostDialog::Open();
}

void GameManager::Quit() {
  // The last goals may be vanishing, with no way to lose any more.
  if (!GoalService::Instance().DoesRemainingGoalExist()) return OnItemRepositionSequenceCompleted();
  LoseLevel(LevelEndReason::FailQuit);
}
void GameManager::Pause(bool pause) {
  auto& lock = GameplaySceneStateService::Instance().Pause;
  pause ? lock.Increase() : lock.Decrease();
  const bool isPaused = lock.IsLocked();
  // The event is raised only when the level changes between paused and running. With two dialogs
  // open, the first raises true and the second nothing; closing one leaves the count at 1 and
  // stays silent, and closing the last raises false.
  if (std::exchange(_isPaused, isPaused) != isPaused) OnPauseStateUpdated(isPaused);
}
void GameManager::OnDialogShown() {
  Pause(true);
  GameplayInputService::Instance().LockGameplayInput(true);
}
void GameManager::OnDialogClosed() {
  Pause(false);
  GameplayInputService::Instance().LockGameplayInput(false);
}

// When focus is lost, the pause dialog opens only over running play outside a lesson. The elapsed
// time is noted for a paused level or an open offer too, and play is marked again when focus
// returns.
void GameManager::OnFocusChanged(bool focusIn) {
  if (focusIn) return FailCounts::MarkAsPlaying();
  const bool isInLesson = GameplaySceneStateService::Instance().GameTutorialActive.IsLocked();
  if (_isAvailable && IsPlaying() && !_isPaused && !isInLesson) GameplayUIService::Instance().TryShowPauseDialog();
  if (_state == GameState::Won || _state == GameState::Lost) return;  // a level that has ended cannot be given up
  FailCounts::MarkAsLeft(GameTimerService::Instance().GetElapsedTime());
}
}  // namespace game
