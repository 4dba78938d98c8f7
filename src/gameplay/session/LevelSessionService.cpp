/*
 * Builds, resumes, restarts and tears down the scope in which one try at a level lives.
 * CreateSession and ResumeSession both open the scope, prepare analytics and input, add a
 * GameManager and go through BuildLevel; the first clears the save, the second reads it. A failed
 * build ends in GiveUpLevel. Retry destroys only the session scope, so it has to reset the
 * longer-lived gameplay services itself before it creates the next session.
 */
#include "gameplay/session/LevelSessionService.h"

#include "ads/AdService.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/analytics/LevelRecords.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameplayTimer.h"
#include "gameplay/tutorials/GameplayTutorialService.h"
#include "levels/data/LevelDataService.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/GameplaySaveData.h"
#include "player/ClaimService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/UserService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
// Needs the level session scope to exist. The manager hangs below the object of that scope and so
// belongs to this one try.
void LevelSessionService::CreateGameManager() {
  auto& scope = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::LevelSessionScope);
  SceneObject::Create("GameManager", &scope.ScopeObject()).Add<GameManager>();
}

Routine LevelSessionService::CreateSession(StepwiseResult<bool> isBuilt) {
  ScopeManager::Instance().CreateScope(ServiceScopeType::LevelSessionScope);
  // A new try must not be resumed from an older save. ResumeSession has no such step because it
  // still has to read the save.
  GameplayLoadService::Instance().ClearSaveData();
  GameplayCacheService::Instance().Reset();
  GameplayAnalyticsService::Instance().Initialize();
  AppsFlyerService::Instance().SendRetentionEvents();
  GameplayInputService::Instance().Initialize();
  CreateGameManager();
  auto& levels = LevelDataService::Instance();
  const bool isLevelLoaded = levels.TryReloadCurrentLevelIfRequired();
  if (isLevelLoaded) GameAnalytics::SendLevelStartData();
  GameAnalytics::TrySendDLCFallbackLevelDecisionEvt();
  GameManager::Instance().Initialize();

  if (!isLevelLoaded) co_return GiveUpLevel(false);
  co_await BuildLevel(false, isBuilt);
  if (isBuilt.Result()) GameplayTutorialService::Instance().Initialize();
}

// An exception from SetupLevel is logged and becomes a false result, so it takes the same way out
// as a level that could not be created. The camera is set last because it needs the height of the
// finished board.
Routine LevelSessionService::BuildLevel(bool isResumed, StepwiseResult<bool> isBuilt) {
  try {
    co_await GameManager::Instance().SetupLevel(isResumed, isBuilt);
  } catch (...) {
    LogManager::ReportError(LogTag::Gameplay, "{}", CaughtText());
    isBuilt.SetResult(false);
  }
  if (!isBuilt.Result()) co_return GiveUpLevel(isResumed);
  GameplayUIService::Instance().TopPanel().Timer().Initialize();
  CameraService::Instance().UpdateCameraRotation(ServiceScopeType::GameplayScope, false,
                                                 GameplayBoardService::Instance().GetMaxY());
}

// A resumed level is left for the main scene and no life is handed out. A new one gives back the
// life it cost and restarts. The failed load is recorded either way, directly or in the callback
// of the claim.
void LevelSessionService::GiveUpLevel(bool isResumed) {
  LogManager::ReportError(LogTag::Gameplay, "Can't create level");
  GameAnalytics::SendLevelFailedToLoad();
  const auto mark = [] { UserPropertiesDao::Instance().SetLastLevelLoadFailed(true); };
  if (isResumed) {
    mark();
    GameplayLoadService::Instance().LeaveLevel();
    return Scenes::Instance().OpenMainScene();
  }
  // With unlimited lives none was spent, so the amount is 0. The claim is still made, since its
  // callback records the failure and ends the level.
  const int spentLives = LifeService::Instance().State() == LifeState::Unlimited ? 0 : 1;
  ClaimService::Instance().ClaimReward({InventoryType::Life, spentLives}, [mark] {
    mark();
    LifeService::Instance().OnLevelEnd();  // home must not give it back a second time
  });
  ScopeManager::Instance().WaitAndRestart();
}

Routine LevelSessionService::ResumeSession(StepwiseResult<bool> isBuilt) {
  ScopeManager::Instance().CreateScope(ServiceScopeType::LevelSessionScope);
  auto& analytics = GameplayAnalyticsService::Instance();
  analytics.Initialize();
  // The saved analytics go in after Initialize, so that the session continues from them. One is
  // taken off the try count to leave out the current try: 3 gives 2.
  if (const auto* saved = GameplayLoadService::Instance().GameplaySaveData()) {
    analytics.DeserializeSessionData(saved->GameplayAnalyticsSessionData);
    // After the level, the home screen begins with the crate that it showed last.
    if (saved->LastShownCrateDifficulty != 0)
      ApplicationStateService::Instance().LastShownCrateData = {.Difficulty = saved->LastShownCrateDifficulty,
                                                                .LevelIndex = saved->LevelIndex,
                                                                .TryCount = UserService::Instance().TryCount() - 1};
  }
  AppsFlyerService::Instance().SendRetentionEvents();
  GameplayInputService::Instance().Initialize();
  CreateGameManager();
  GameManager::Instance().Initialize();
  co_await BuildLevel(true, isBuilt);
  // The saved state is loaded onto the level that BuildLevel has made, so a failed build has to
  // stop here.
  if (!isBuilt.Result()) co_return;
  GameplayUIService::Instance().TopPanel().TryShowEventCounters();
  co_await GameplayLoadService::Instance().LoadGameState();
}

// The order matters. The old session is destroyed before the board is cleared, and board, physics,
// boosters and offers are reset before CreateSession builds on them. The physics reset drops an
// old lock and a pending stop.
Routine LevelSessionService::Retry() {
  co_await TryShowInterstitialAd();  // before the next try exists, which would have to be paused
  GameplayTutorialService::Instance().ResetService();
  GoalService::Instance().ResetService();
  DestroySession();
  GameplayUIService::Instance().ResetService();
  GameplayBoardService::Instance().ClearBoard();
  GameplayPhysicsService::Instance().ResetService();
  GameplayPrelevelBoosterService::Instance().ResetService();
  // This service outlives the session. Without the reset the next try would begin at the prices
  // that the last one had reached.
  EgoService::Instance().ResetService();
  StepwiseResult<bool> isBuilt;
  co_await CreateSession(isBuilt);
  if (!isBuilt.Result()) co_return;
  GameManager::Instance().StartLevel();
  GoalService::Instance().ShowGoals(true);
  FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay).Consume();
  AudioService::Instance().ForgetStingerStops();  // the dialogs of the lost level have silenced the music
  AudioService::Instance().PlaySong();
}

// This try has already cost a life. The player has it back while the ad is shown, so that it is not lost if the game is
// closed meanwhile.
Routine LevelSessionService::TryShowInterstitialAd() {
  // The callback keeps its own copy, and the wait below still gets the answer, since copies share
  // one result.
  const StepwiseResult<AdResult> ad;
  if (!AdService::Instance().TryShowInterstitialAd("try_again", {this, [ad](AdResult is) { ad.SetResult(is); }}))
    co_return;
  auto& inventory = InventoryService::Instance();
  // The count after the loss is the one to return to. With 2 lives the player has 3 during the ad;
  // afterwards 3 differs from 2 and is lowered to 2. If the server has set 2 meanwhile, nothing
  // more is taken.
  const int lives = inventory.GetItemAmount(InventoryType::Life);
  const bool isLifeSpent = LifeService::Instance().State() != LifeState::Unlimited;
  if (isLifeSpent) inventory.SetItemAmount(InventoryType::Life, lives + 1, {.Forced = true});
  LifeService::Instance().OnLevelEnd();  // a player who is called home from here must not get the life back twice
  Scenes::Instance().ShowLoadingView();
  co_await Answered(ad);
  Scenes::Instance().HideLoadingView();
  // The server may have changed the number of lives meanwhile.
  if (const int now = inventory.GetItemAmount(InventoryType::Life); isLifeSpent && now != lives)
    inventory.SetItemAmount(InventoryType::Life, now - 1, {.Forced = true});
  // Answers the OnLevelEnd above: the player was not called home, and the retry goes on.
  LifeService::Instance().OnLevelResume();
}

// Music and dialogs are ended while the session still exists, and the scope goes last. The
// GameManager belongs to it, so CreateSession can add a new one.
void LevelSessionService::DestroySession() {
  Guarded("end of a level's music", [] { AudioService::Instance().StopSongFinal(); });
  Guarded("end of a level's dialogs", [] { DialogService::Instance().CloseAllDialogsSilent(); });
  ScopeManager::Instance().DestroyScope(ServiceScopeType::LevelSessionScope);
}
}  // namespace game
