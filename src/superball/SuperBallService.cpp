/*
 * Counts won levels up to a super ball, keeps the ball over further wins, and takes it away on a
 * loss. GetState works the stage out afresh on each call from the settings, the stored row _meta
 * and the working values _run, so changing any of these can change the stage. Level events change
 * _run first. KeepRun then copies it into the row, and StoreAndSend saves the row and tells the
 * server. LoadState goes the other way and overwrites _run, which is why code that runs during a
 * level must be careful with it. Server replies come in through TakeServerState.
 */
#include "superball/SuperBallService.h"

#include <algorithm>

#include "abtest/services/SuperBallAbService.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "backend/GameBackendService.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "levels/data/LevelDataService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "superball/DynamicSuperBallService.h"
#include "superball/SuperBallCommands.h"
#include "superball/home/SuperBallClaimFlowTask.h"
#include "superball/home/SuperBallInfoDialog.h"
#include "superball/level/SuperBallGeneratorService.h"

namespace game {
namespace {
// The lambda asks for the service only when it is called, not while this global is being built at
// program start.
const Listed<LevelWarning> Warning{
    {LevelWarning::Place::SuperBall, "SuperBall", [] { return SuperBallService::Instance().ShouldShowEgoWarning(); }}};

const SuperBallData& Data() {
  return SuperBallAbService::Instance().SuperBallData();
}
int Counted(int value) {  // the server's numbers and those of a save may be anything
  return std::max(value, 0);
}
// Brings a stored or received progress into 0 to 10: -3 becomes 0 and 12 becomes 10. The tests for
// a full ring compare with exactly 10, so a larger value would slip past them.
int Steps(int progress) {
  return std::clamp(progress, 0, SuperBallService::LevelCountToActivate);
}
// The first ball is explained in a level of its own. Called when the player may have got a ball without winning a
// level, because his next level is loaded already.
void ReloadLevelForLesson() {
  if (SuperBallService::Instance().ShouldShowGameplayTutorial()) LevelDataService::Instance().OnLevelReloadRequired();
}
}  // namespace

void SuperBallService::Initialize() {
  ControllerInjectorBase::Initialize();
  LoadState();
}

// Returns null when the table is empty, which GetState reads as not joined yet. Of several rows
// the first by id stays and the others are deleted, so even a plain lookup can change the table.
SuperBallService::Row SuperBallService::FindMeta() {
  auto& table = SuperBallMetaDao::Instance();
  auto rows = table.GetEntitiesOrderedById();
  if (rows.empty()) return nullptr;
  if (rows.size() > 1)
    LogManager::ReportError(LogTag::SuperBall, "Found more than one super ball meta entity. Deleting old ones...");
  for (size_t i = 1; i < rows.size(); ++i) table.DeleteEntity(rows[i]);
  return rows.front();
}

// Rebuilds _run from the row. During a level with an active ball the row holds zeros, so a call at
// that time drops the ball unless the caller puts _run back, as OnGameStateLoaded does.
void SuperBallService::LoadState() {
  _isLevelRunning = false;
  _meta = FindMeta();
  _run = _meta ? Run{.Progress = Steps(_meta->Progress),
                     .ActiveStreak = _meta->ActiveLevelStreak,
                     .DynamicStreak = _meta->DynamicLevelStreak,
                     .HasChargerBeenSeen = _meta->DidSeenActivationAnimation}
               : Run{};
  // Loaded progress counts as shown already, so the tile does not animate it.
  _lastSeenProgress = _run.Progress;
  LogState();
  OnCurrentDataChanged();
}

// The order of the tests matters. The null test must come before the flags of the row are read,
// and the finger lesson comes before progress, so a ball given early stays hidden until the home
// screen has explained it. Progress is taken from _run, not from the row, which keeps the ball
// active while the row holds zeros. The helpers in the header compare these states by their order
// in the enum.
SuperBallState SuperBallService::GetState() const {
  using enum SuperBallState;
  if (!Data().IsAvailable) return NotAvailable;
  if (!_meta) return WaitingForJoin;
  if (InventoryService::Instance().CurrentLevel() < Data().UnlockLevel) return WaitingForLevelRequirement;
  if (_meta->IsWaitingForFingerTutorial) return WaitingForInactiveTutorial;
  if (_run.Progress < LevelCountToActivate) return NotActive;
  return _meta->IsWaitingForTutorial ? WaitingForActiveTutorial : Active;
}
bool SuperBallService::ShouldShowLockedDisplay() const {
  return GetState() == SuperBallState::WaitingForLevelRequirement && Data().ShouldShowUnlockView;
}
int SuperBallService::UnlockLevel() const {
  return Data().UnlockLevel;
}
// After the tenth win _lastSeenProgress is still 9, so the sparks wait until the tile has shown 10
// and the ball has finished its flight.
bool SuperBallService::ShouldShowPlayButtonAnimation() const {
  return IsSuperBallActive() && _lastSeenProgress == LevelCountToActivate && !_isClaimAnimationPlaying;
}

// Values worked out by DynamicSuperBallService go before the general settings; the two getters
// below choose in the same way.
float SuperBallService::MatchCount() const {
  const auto& tuned = DynamicSuperBallService::Instance().CurrentValues();
  return tuned ? tuned->MatchCount : float(Data().MatchCount);
}
float SuperBallService::TimeReductions() const {
  const auto& tuned = DynamicSuperBallService::Instance().CurrentValues();
  return tuned ? tuned->TimeReduction : float(Data().TimeReductions);
}
int SuperBallService::SuperPowerRocket() const {
  const auto& tuned = DynamicSuperBallService::Instance().CurrentValues();
  return tuned ? tuned->SuperRocketPower : Data().SuperPowerRocket;
}

// The server.

void SuperBallService::LogState() {
  // `now` is declared first because the exchange beside it uses it; the exchange remembers the new
  // state and hands back the old one.
  const SuperBallState now = GetState(), before = std::exchange(_loggedState, now);
  if (now != before)
    LogManager::LogInfo(LogTag::SuperBall, "Super ball state changed from {0} to {1}!", EnumText(before),
                        EnumText(now));
}
// Logs after saving because flags in the row take part in GetState, so a change to the row alone
// can move the state.
void SuperBallService::Store() {
  SuperBallMetaDao::Instance().InsertOrUpdateEntity(_meta);
  LogState();
}
// Sends the row and not _run, so the server also hears of the zeros that OnLevelStart writes.
// Needs a row; callers make sure of one through GetState or by using _meta before.
void SuperBallService::StoreAndSend() {
  Store();
  pb::SuperBallState state;
  state.set_progress(_meta->Progress);
  state.set_activationcount(_meta->ActivationCount);
  state.set_iswaitingfortutorial(_meta->IsWaitingForTutorial);
  state.set_iswaitingforfingertutorial(_meta->IsWaitingForFingerTutorial);
  state.set_activelevelstreak(_meta->ActiveLevelStreak);
  state.set_dynamiclevelstreak(_meta->DynamicLevelStreak);
  GameBackendService::Instance().Send(std::make_shared<SetSuperBallStateCommand>(state));
}
// Changes the row in memory only; a Store or StoreAndSend must follow to save it.
void SuperBallService::KeepRun() {
  _meta->Progress = _run.Progress;
  _meta->ActiveLevelStreak = _run.ActiveStreak;
  _meta->DynamicLevelStreak = _run.DynamicStreak;
  _meta->DidSeenActivationAnimation = _run.HasChargerBeenSeen;
}

void SuperBallService::TryJoin() const {
  if (GetState() == SuperBallState::WaitingForJoin)
    GameBackendService::Instance().Send(std::make_shared<JoinSuperBallCommand>());
}
void SuperBallService::AskServer() {
  GameBackendService::Instance().Send(std::make_shared<GetSuperBallCommand>());
}
// Returns -1 when neither the row in use nor the stored one has a sync id.
int SuperBallService::GetMostRecentSyncId() const {
  constexpr int none = -1;
  if (_meta && _meta->SyncId != none) return _meta->SyncId;
  const Row stored = FindMeta();
  return stored ? stored->SyncId : none;
}

// A reply counts only while the player waits to join, so a second or late one cannot overwrite
// progress made since.
void SuperBallService::OnJoinSuccessReceived(const pb::SuperBallState& state, int syncId) {
  if (GetState() != SuperBallState::WaitingForJoin)
    return LogManager::LogWarning(LogTag::SuperBall, "Cannot process meta data on join reply: {}",
                                  EnumText(GetState()));
  TakeServerState(state, syncId);
}
// Takes over the sync id alone and leaves the progress as it is.
void SuperBallService::OnMetaReceived(int syncId) {
  if (!_meta) return LogManager::LogWarning(LogTag::SuperBall, "Cannot process meta data: {}", EnumText(GetState()));
  _meta->SyncId = syncId;
  Store();
}
void SuperBallService::OnMetaSyncNeeded(const pb::SuperBallState& state, int syncId) {
  if (GetState() == SuperBallState::NotAvailable)
    return LogManager::LogWarning(LogTag::SuperBall, "Cannot process meta data in sync: {}", EnumText(GetState()));
  TakeServerState(state, syncId);
}
void SuperBallService::TakeServerState(const pb::SuperBallState& state, int syncId) {
  // What the running level has put at risk stays at risk until it ends.
  const bool isAtRisk = _isLevelRunning && IsSuperBallActive();
  // The new entity takes over the id of the stored row, so that it replaces that row; without one
  // the id is 0.
  const Row stored = FindMeta();
  const int progress = Steps(state.progress());
  _meta = std::make_shared<SuperBallMetaEntity>(
      SuperBallMetaEntity{.Id = stored ? stored->Id : 0,
                          .Progress = isAtRisk ? 0 : progress,
                          .ActivationCount = state.activationcount(),
                          .IsWaitingForTutorial = state.iswaitingfortutorial(),
                          .SyncId = syncId,
                          .IsWaitingForFingerTutorial = state.iswaitingforfingertutorial(),
                          .DidSeenActivationAnimation = progress == LevelCountToActivate,
                          .ActiveLevelStreak = isAtRisk ? 0 : Counted(state.activelevelstreak()),
                          .DynamicLevelStreak = isAtRisk ? 0 : Counted(state.dynamiclevelstreak())});
  Store();
  // LoadState would copy the zeros just stored into _run, and the running level would lose its
  // ball. With the ball at risk and the server reporting 10, the row gets 0 while _run keeps 10
  // until the level is won or lost.
  if (isAtRisk) return;
  // LoadState clears this flag, but the level may still be running, so it is put back afterwards.
  const bool isLevelRunning = _isLevelRunning;
  LoadState();
  _isLevelRunning = isLevelRunning;
  ReloadLevelForLesson();
}

// New settings may make the ball available, and then a player without a row has to join. The
// reload waits while a level runs, since it would replace _run.
void SuperBallService::OnAbTestReceived() {
  if (!_isLevelRunning) LoadState();
  TryJoin();
}

// Levels.

void SuperBallService::OnMainSceneInitialize() {
  // The flag is still set here only if OnLevelEnd has not run for the last level.
  const bool isCutShort = std::exchange(_isLevelRunning, false);
  _didLoseInCurrentGameplayScope = _isOnGameplayTutorial = false;
  if (_meta != FindMeta()) {  // another player has logged in
    LoadState();
  } else if (isCutShort && IsSuperBallActive()) {  // the server has ended the level: the player has not lost
    // OnLevelStart has stored zeros, so the values in _run are written back: a ball with a streak
    // of 4 returns to the row as 10 and 4.
    KeepRun();
    StoreAndSend();
  }
  TryJoin();
  if (IsLevelRequirementHasPassed()) AskServer();
}

// The second argument is true until the first level with this ball has been won.
void SuperBallService::CalculateLevelValues() const {
  if (IsSuperBallActive())
    DynamicSuperBallService::Instance().TryCalculateCurrentValues(_run.DynamicStreak, _run.ActiveStreak == 0);
}
void SuperBallService::OnLevelStart() {
  _isLevelRunning = true;
  CalculateLevelValues();
  auto& cache = GameplayCacheService::Instance();
  // The cache takes its copy before the row is cleared below. OnGameStateLoaded reads it to
  // rebuild _run when the level is taken up again.
  cache.SuperBallProgress = _run.Progress;
  cache.SuperBallActiveStreak = _run.ActiveStreak;
  cache.SuperBallDynamicStreak = _run.DynamicStreak;
  cache.SuperBallDidLoseLevelOnLatestGameplayScope = _didLoseInCurrentGameplayScope;
  if (!IsSuperBallActive()) return;
  // Nobody saves his ball by closing the game.
  _meta->Progress = _meta->ActiveLevelStreak = _meta->DynamicLevelStreak = 0;
  // _run stays untouched, so for the level itself the ball is still active.
  _meta->DidSeenActivationAnimation = false;
  StoreAndSend();
}
// LoadState fills _run with what the row holds, often zeros, and the cache then puts the level's
// own values back. With 10 in the cache and 0 in the row the result is 10; with 4 in the cache and
// a present of 10 in the row it is 10 too. A full ring counts its charger as seen, so the entrance
// is not played again.
void SuperBallService::OnGameStateLoaded() {
  LoadState();
  if (!_meta) return;
  const auto& cache = GameplayCacheService::Instance();
  // The row has more if the player got a ball as a present since the level began.
  const int progress = std::max(Steps(cache.SuperBallProgress), _run.Progress);
  _run = {.Progress = progress,
          .ActiveStreak = Counted(cache.SuperBallActiveStreak),
          .DynamicStreak = Counted(cache.SuperBallDynamicStreak),
          .HasChargerBeenSeen = progress == LevelCountToActivate};
  _lastSeenProgress = progress;
}
// Sets the running flag again, which LoadState has cleared, and needs _run as OnGameStateLoaded
// left it. Without a charger in the level the saved charge is skipped.
void SuperBallService::OnLevelResume() {
  _isLevelRunning = true;
  CalculateLevelValues();
  const auto& cache = GameplayCacheService::Instance();
  if (auto* charger = SuperBallGeneratorService::Find()) charger->OverrideCurrentCharge(cache.SuperBallCharge);
  _didLoseInCurrentGameplayScope = cache.SuperBallDidLoseLevelOnLatestGameplayScope;
}

// A win with the ball lengthens the streaks; a win without it adds one step to the ring. The two
// ways exclude each other, so the tenth win gives the ball but does not yet count towards its
// streak.
void SuperBallService::OnLevelWon(int) {
  auto& dynamic = DynamicSuperBallService::Instance();
  if (IsSuperBallActive()) {
    ++_run.ActiveStreak;
    _run.DynamicStreak = dynamic.UpdateDynamicStreak(_run.DynamicStreak);
    KeepRun();
    StoreAndSend();
    // The test is for equality, so win 50 sends an event and win 51 does not.
    for (const int milestone : {50, 100, 150, 200})
      if (_run.ActiveStreak == milestone)
        AppsFlyerService::Instance().SendEvent({.Name = fmt::format("superball_streak_{}", milestone)});
    return dynamic.TryModifyNextLevel(_run.DynamicStreak, false);
  }
  if (GetState() != SuperBallState::NotActive) return;
  // After a loss the tile may still remember 10. If the player wins again without having been
  // home, this makes the tile start from 0 and fill to 1, instead of playing the loss.
  if (_run.Progress == 0 && std::exchange(_didLoseInCurrentGameplayScope, false)) _lastSeenProgress = 0;
  ++_run.Progress;
  KeepRun();
  // At 9 the tenth win brings _run to 10 and GetState turns active at once, which the claim task
  // checks before it runs.
  if (_run.Progress == LevelCountToActivate) {
    ++_meta->ActivationCount;
    std::make_shared<SuperBallClaimFlowTask>()->Register();
    dynamic.TryModifyNextLevel(_run.DynamicStreak, true);
  }
  StoreAndSend();
  std::make_shared<EventProgressFlowTask>(1, MainSceneFlowTaskOrder::SuperBallProgress, DisplayType::SuperBall)
      ->Register();
}
// Since the level began, the row says that all is lost. A ball that came during the level was never at risk.
void SuperBallService::OnLevelLost() {
  // Without the ball a loss costs nothing: 7 of 10 stays 7.
  if (!IsSuperBallActive() || _meta->Progress == LevelCountToActivate) return;
  // Nothing needs storing, because the row has held zeros since the level began. _lastSeenProgress
  // keeps its 10, from which the tile knows that it has a loss to show.
  _run = {};
  LogState();
  _didLoseInCurrentGameplayScope = true;
}
// Goes back to the stored values, dropping what only _run holds, and then asks for the server's.
void SuperBallService::OnTimeHack() {
  LoadState();
  AskServer();
}

// Lessons and animations that are seen once.

void SuperBallService::SetFingerTutorialAsShown() {
  // Moves the state on to NotActive, or straight to the gameplay lesson if progress is already 10.
  _meta->IsWaitingForFingerTutorial = false;
  StoreAndSend();
  ReloadLevelForLesson();  // the ball may have come as a present before
}
// Clearing the flag makes the state Active, so _isOnGameplayTutorial has to remember that the
// lesson is running. It is stored at the start, so leaving the level does not bring the lesson
// back.
void SuperBallService::OnGameplayTutorialStarted() {
  _isOnGameplayTutorial = true;
  _meta->IsWaitingForTutorial = false;
  StoreAndSend();
}
void SuperBallService::OnShowActivationAnimation() {
  // Both copies are set, since a later KeepRun would otherwise put the old value back. The
  // server's message has no such field, so saving is enough.
  _run.HasChargerBeenSeen = _meta->DidSeenActivationAnimation = true;
  Store();
}
void SuperBallService::ForceActivate() {
  // The first test also guarantees a row, which KeepRun needs; the second protects the streak of a
  // ball already held.
  if (!IsOpenAndAvailable() || IsSuperBallActive()) return;
  // Setting both to 10 makes the tile show a full ring at once, without filling it step by step.
  _run.Progress = _lastSeenProgress = LevelCountToActivate;
  _run.HasChargerBeenSeen = false;
  KeepRun();
  StoreAndSend();
  ReloadLevelForLesson();
  OnCurrentDataChanged();
}

// Dialogs.

void SuperBallService::OnDisplayClick() const {
  OnPreLevelButtonClicked([] { MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog(); });
}
// Below the required level nothing opens and `play` is not called.
void SuperBallService::OnPreLevelButtonClicked(Callback<> play) const {
  // A present may have activated the ball before the home screen has explained it.
  if (IsLevelRequirementHasPassed())
    SuperBallInfoDialog::Open(_run.Progress == LevelCountToActivate, _run.Progress, std::move(play),
                              ShouldShowMainSceneTutorial());
}
}  // namespace game
