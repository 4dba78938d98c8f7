#include "startup/scenes/MainScene.h"

#include "analytics/GeneralPreferencesAnalytics.h"
#include "analytics/SceneChangeProfilerService.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "assets/content/AssetCatalogService.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "engine/device/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "events/missioncenter/MissionBanners.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/app/FocusAwareStopwatch.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/scopes/GameScene.h"
#include "foundation/scopes/InitializeService.h"
#include "foundation/scopes/Scenes.h"
#include "levels/data/LevelDataService.h"
#include "levels/dynamic/DynamicLevelFileService.h"
#include "mainscene/MainSceneAnalyticsService.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/MenuInputService.h"
#include "mainscene/displays/IPrioritizableDisplayService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DelayFlowTask.h"
#include "mainscene/flow/MainSceneFlowService.h"
#include "mainscene/flow/MainSceneFlowTaskConsumerController.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/leaderboard/LeaderboardService.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/feature/RescueLevelUpdateService.h"
#include "player/CardPacks.h"
#include "player/DelayedRewardService.h"
#include "player/FailCounts.h"
#include "player/GameLogicCallbackService.h"
#include "player/InboxService.h"
#include "player/InventorySync.h"
#include "player/TimeService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/offers/SingleOfferService.h"
#include "social/account/AccountDeletionDialogs.h"
#include "social/account/UserLoginService.h"
#include "social/legal/AgeVerificationService.h"
#include "social/support/HelpshiftService.h"
#include "social/support/SupportGiftService.h"
#include "social/teams/SocialService.h"
#include "startup/gates/AccessUtils.h"
#include "startup/gates/AgeVerificationUtils.h"
#include "startup/gates/VersionUpdateUtils.h"
#include "startup/upgrades/UnlimitedInventoryLimitUtil.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/input/InputService.h"

namespace game {
using enum ServiceScopeType;

namespace {
std::vector<LockHold> HoldInput(bool alsoFlowTasks) {
  std::vector<LockHold> holds = MainSceneStateService::Instance().HoldAllButtons();
  holds.push_back(MenuInputService::Instance().HoldInput());
  if (alsoFlowTasks) {
    FlowTaskLane& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
    holds.push_back(lane.TaskLock.Hold());
    holds.push_back(lane.ConsumeLock.Hold());
  }
  return holds;
}
std::unique_ptr<IScene> MakeScene() {
  return std::make_unique<MainScene>();
}
PoolingManager& Pools() {
  return MainScenePoolingService::Instance();
}
const Listed<GameScene> Home{{.At = SceneEnum::MainScene,
                              .Scope = MainSceneScope,
                              .Make = &MakeScene,
                              .HoldInput = &HoldInput,
                              .Pools = &Pools}};

struct HomeService {
  const char* Name;
  void (*Initialize)();
  bool EndsFrame = false;  // a frame is drawn after this service, so that the gears of the loading screen turn
};
constexpr bool EndsFrame = true;
// An empty line between two rows lets two people change them at the same time.
constexpr HomeService HomeServices[] = {
    {"SingleOfferService", [] { SingleOfferService::Instance().ChooseAnew(); }},

    {"UnlimitedInventoryLimitUtil", UnlimitedInventoryLimitUtil::TryLimitUnlimitedInventories},

    {"MenuInputService", InitializeService<MenuInputService>},
    {"MainSceneUI", InitializeService<MainSceneUI>, EndsFrame},

    {"MenuDisplayService", [] { MenuDisplayService::Instance().Initialize(Listed<HomeDisplay>::All()); }},

    {"SocialService", InitializeService<SocialService>},

    {"LeaderboardService", InitializeService<LeaderboardService>},

    {"HelpshiftService", [] { HelpshiftService::Instance().OnMainSceneInitialize(); }},

    {"AppsFlyerService", [] { AppsFlyerService::Instance().TrySendLoginEvents(); }},

    {"SupportGiftService", [] { SupportGiftService::Instance().GetSupportGift(); }},

    {"GameLogicCallbackService",
     [] { GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnMainSceneInitialize); }},

    {"MainSceneFlowService", [] { MainSceneFlowService::Instance().OnMainSceneInitialize(); }},

    {"RescueLevelUpdateService", [] { RescueLevelUpdateService::Instance().OnMainSceneInitialize(); }},

    {"BillingAPIService", [] { BillingAPIService::Instance().RetryPurchases(); }},

    {"GeneralPreferencesAnalytics", GeneralPreferencesAnalytics::TrySendInitialPreferenceAnalytics},

    {"DynamicLevelFileService", DynamicLevelFileService::OnMainSceneInitialize},

    {"AssetCatalogService", [] { AssetCatalogService::Instance().CheckCatalogUpdates(); }},
};

// Popups and lessons of the last level would not come again after a restart.
bool IsAnythingToShow() {
  return !FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Tasks({.Active = true}).empty();
}
bool IsFree() {
  const auto& scenes = Scenes::Instance();
  return !scenes.SceneChangeInProgress() && !scenes.IsCovered() && !scenes.ActiveInput()->IsInputLocked() &&
         !DialogService::Instance().IsAnyActiveDialog() && !IsAnythingToShow() && !Keyboard::Instance().IsOpen() &&
         InventorySync::ArePrizesStored();
}
// Begins the game anew at once, or when the player has finished what he is doing: a dialog that closes may lead to the
// next one within a second. With a full disk it waits for room, because it would forget what is only in memory.
Routine RestartWhenFree() {
  constexpr float pause = 1;
  for (float freeTime = pause; !IsFree() || freeTime < pause; co_await NextFrame())
    freeTime = IsFree() ? freeTime + Clock::Instance().UnscaledFrameTime() : 0;
  ScopeManager::Instance().WaitAndRestart();
}
// Home keeps the events and offers with which it has opened, and phones keep the game in memory over night.
void OnFocusChanged(bool isBack) {
  constexpr double longSleep = 3600;
  const double slept = Clock::Instance().RealTime() - FocusService::Instance().LastFocusOutTime();
  if (isBack && slept >= longSleep) ScopeManager::Instance().CreateTask(MainSceneScope, RestartWhenFree());
}
}  // namespace

InputService* MainScene::GetInputService() const {
  return MenuInputService::Find();
}

void MainScene::ShowFloatingMessage(const std::string& message) {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(message, {CameraService::Instance().CameraX(), 0, 0});
}

Routine MainScene::Initialize(Callback<> onScopeCreated) {
  OpenScope(onScopeCreated);
  _focusChanged = FocusService::Instance().Subscribe({this, OnFocusChanged});
  LogManager::LogInfo(LogTag::Scene, "Updating camera position & rotations.");
  auto& camera = CameraService::Instance();
  camera.ResetCameraPosition();
  camera.UpdateCameraRotation(MainSceneScope, false);
  {
    const SceneChangeTimer timer(SceneChangeTask::MainSceneProtoformLoad);
    LogManager::LogInfo(LogTag::Scene, "Loading main scene protoform.");
    Instantiate("Scenes/MainScene", &ScopeManager::Instance().GetServiceScope(MainSceneScope)->ScopeObject());
    LogManager::LogInfo(LogTag::Scene, "Loaded main scene protoform.");
  }
  RegisterFirstTasks();
  {
    const SceneChangeTimer timer(SceneChangeTask::MainSceneLevelDataLoad);
    if (!LevelDataService::Instance().LoadCurrentLevel())
      LogManager::LogWarning(LogTag::Scene, "No level could be loaded; the play button tries again.");
  }
  for (const HomeService& service : HomeServices) {
    {
      const SceneChangeTimer timer(SceneChangeTask::MainSceneServiceInitialize, service.Name);
      Guarded(service.Name, service.Initialize);
    }
    if (service.EndsFrame) co_await NextFrame();
  }
  SendBackendCommands();
  _isInitialized = true;

  co_await PrepareLevelWonAnimation();
  MainSceneAnalyticsService::Instance().StartFpsRecordingSession();
}

// The things that fall into the crate are made while the loading screen is still there.
Routine MainScene::PrepareLevelWonAnimation() {
  constexpr float reportedAfter = 10, restartedAfter = 30, atLeast = 0.25f;
  const FocusAwareStopwatch watch;
  if (const SceneChangeTimer timer(SceneChangeTask::LevelWonAnimationWait);
      const auto levelWon = LevelWonAnimationFlowTask::Find()) {
    const Task making = ScopeManager::Instance().GetServiceScope(MainSceneScope)->CreateTask(levelWon->GenerateItems());
    for (bool isReported = false; making.IsRunning(); co_await NextFrame()) {
      const float elapsed = watch.ElapsedSeconds();
      if (elapsed > restartedAfter) {
        ScopeManager::Instance().WaitAndRestart();
        break;
      }
      if (elapsed <= reportedAfter || std::exchange(isReported, true)) continue;
      LogManager::ReportError(LogTag::Level, "LevelWonAnimation / MainScene item generation took too long: {} seconds.",
                              elapsed);
    }
  }
  if (const float rest = atLeast - watch.ElapsedSeconds(); rest > 0) co_await Seconds(rest);
}

void MainScene::OpenScope(const Callback<>& onScopeCreated) {
  const SceneChangeTimer timer(SceneChangeTask::MainSceneScopeCreate);
  ScopeManager::Instance().CreateScope(MainSceneScope);
  int64_t& firstOpened = ApplicationStateService::Instance().FirstMainSceneOpenTimeInSeconds;
  if (!firstOpened) firstOpened = TimeService::Instance().CurrentTimeInSeconds();
  onScopeCreated();
}

// What the player must see before anything else.
void MainScene::RegisterFirstTasks() {
  FlowTaskService::Instance()
      .Lane(FlowTaskLaneType::MainScene)
      .Register(std::make_shared<DelayFlowTask>(0.25f), {.CheckAlreadyCompleted = false});
  FullBanUtils::TryShowFullBanDialog();
  AgeVerificationService::Instance().ProcessAgeApiVerification([](AgeVerificationState state) {
    const bool isKnown = state == AgeVerificationState::Verified || state == AgeVerificationState::Restricted;
    if (!isKnown && ScopeManager::Instance().IsScopeActive(MainSceneScope))
      AgeVerificationUtils::TryShowAgeVerificationDialog();
  });
  AccountDeletionInProgressDialog::TryRegister();
  VersionUpdateUtils::TryShowUpdateDialog();
  UserLoginService::Instance().TryRegisterLoginResultTask();
  FailCounts::CountKilledLevel();
  RescueFeatureService::Instance().TryLoadRescueLevel();
}

void MainScene::SendBackendCommands() {
  const SceneChangeTimer timer(SceneChangeTask::MainSceneBackendCommands);
  CommandList commands;
  for (const HomeCommands& feature : Listed<HomeCommands>::All())
    Guarded("commands of the home screen", [&] { feature.Add(commands); });
  if (!commands.empty()) GameBackendService::Instance().Send(std::move(commands), OneEachFrame);
}

void MainScene::OnLoadingCompleted() {
  AudioService::Instance().PlaySong();
  FlowTaskService::Instance()
      .Lane(FlowTaskLaneType::MainScene)
      .Consume(std::make_unique<MainSceneFlowTaskConsumerController>());
  OnMainSceneLoaded();
}

void MainScene::Destroy() {
  if (auto* banners = MissionBanners::Find()) banners->ClearStale();
  Guarded("end of home's music", [] { AudioService::Instance().StopSongFinal(); });
  Guarded("end of home's dialogs", [] { DialogService::Instance().CloseAllDialogsSilent(); });
  // Rewards that home had yet to show belong to the player already.
  Guarded("end of home's rewards", [] {
    DelayedRewardService::Instance().GiveBackAll();
    InboxService::Instance().GiveBackDelayedLives();
    CardPacks::Instance().LeaveAllOpened();
  });
}
}  // namespace game
