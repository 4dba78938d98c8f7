#include "startup/scenes/MainScene.h"

#include "backend/GameBackendService.h"
#include "engine/scene/SceneObject.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/LevelDataService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/MenuInputService.h"
#include "player/FailCounts.h"
#include "player/GameLogicCallbackService.h"
#include "player/TimeService.h"
#include "startup/gates/AccessUtils.h"
#include "startup/gates/AgeVerificationUtils.h"
#include "startup/gates/VersionUpdateUtils.h"
#include "startup/scenes/SceneChangeProfilerService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/input/InputListener.h"

namespace game {
using enum ServiceScopeType;

namespace {
struct HomeService {
  const char* Name;
  void (*Initialize)() = nullptr;
};

// What a mark names without an operation hears OnMainSceneInitialize.
constexpr HomeService HomeServices[] = {
    {"SingleOfferService"},  // PENDING(shop): SingleOfferService
    {"MenuInputService", [] { MenuInputService::Instance().Initialize(); }},
    {"MainSceneUI", [] { MainSceneUI::Instance().Initialize(); }},
    {"MenuDisplayService"},     // PENDING(mainscene): MenuDisplayService.Initialize
    {"SocialService"},          // PENDING(social): SocialService.Initialize
    {"ViewTeamButtonService"},  // PENDING(mainscene): ViewTeamButtonService.Initialize
    {"LeaderboardService"},     // PENDING(mainscene): LeaderboardService.Initialize
    {"HelpshiftService"},       // PENDING(social): HelpshiftService
    {"AppsFlyerService"},       // PENDING(analytics): AppsFlyerService
    {"SupportGiftService"},     // PENDING(social): SupportGiftService
    {"GameLogicCallbackService",
     [] { GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnMainSceneInitialize); }},
    {"MainSceneFlowService"},         // PENDING(mainscene): MainSceneFlowService
    {"RescueLevelUpdateService"},     // PENDING(modes/rescue): RescueLevelUpdateService
    {"BillingAPIService"},            // PENDING(shop): BillingAPIService.RetryPurchases
    {"GeneralPreferencesAnalytics"},  // PENDING(analytics): its TrySendInitialPreferenceAnalytics
    {"DynamicLevelFileService"},      // PENDING(levels): DynamicLevelFileService
    {"AssetCatalogService"},          // PENDING(assets): AssetCatalogService.CheckCatalogUpdates
};
}  // namespace

InputService* MainScene::GetInputService() const {
  return MenuInputService::Find();
}

Routine MainScene::Initialize(Callback<> onScopeCreated) {
  OpenScope(onScopeCreated);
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
    LevelDataService::Instance().LoadCurrentLevel();
  }
  for (const HomeService& service : HomeServices) {
    const SceneChangeTimer timer(SceneChangeTask::MainSceneServiceInitialize, service.Name);
    if (service.Initialize) Guarded(service.Name, service.Initialize);
  }
  SendBackendCommands();
  _isInitialized = true;

  const SceneChangeTimer timer(SceneChangeTask::LevelWonAnimationWait);
  // PENDING(mainscene): prepare LevelWonAnimationFlowTask.GenerateItems, where the main lane has a task of order 16,
  // and wait for it here. Without the time in the background: reported after 10 s, ScopeManager.WaitAndRestart after 30
  // s
  co_await Seconds(0.25);
  // PENDING(analytics): MainSceneAnalyticsService, with the frame-rate meter: StartFpsRecordingSession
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
  // PENDING(mainscene): on the main lane a DelayFlowTask of order 1 and 0.25 s
  FullBanUtils::TryShowFullBanDialog();
  // PENDING(social): AgeVerificationService.ProcessAgeApiVerification; the next line only where it says less than 2
  AgeVerificationUtils::TryShowAgeVerificationDialog();
  // PENDING(social): AccountDeletionInProgressFlowTask while InventoryUserTypeHelper.AccountDeletionStatus is 1
  VersionUpdateUtils::TryShowUpdateDialog();
  // PENDING(social): UserLoginService.TryRegisterLoginResultTask
  FailCounts::CountKilledLevel();
  // PENDING(modes/rescue): RescueFeatureService.TryLoadRescueLevel
}

void MainScene::SendBackendCommands() {
  const SceneChangeTimer timer(SceneChangeTask::MainSceneBackendCommands);
  CommandList commands;
  // PENDING(social): UserService's commands that are due
  // PENDING(events): HelmetRush's
  // PENDING(mainscene): LeaderboardService's
  // PENDING(events): DailyBonusService's, then DuckRaceCommandHelper's
  // PENDING(shop): OfferService's
  // PENDING(social): LegalOperationsService.TryAddLegalCommands
  // PENDING(modes/rescue): RescueFeatureService's
  // Their answers are spread over frames, so that the home screen stays smooth.
  if (!commands.empty()) GameBackendService::Instance().Send(std::move(commands), {0, 0.01f});
}

void MainScene::OnLoadingCompleted() {
  AudioService::Instance().PlaySong();
  FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Consume();
  // PENDING(events): DuckRaceEventService.OnAfterMainSceneLoadCompleted
  OnMainSceneLoaded();
}

void MainScene::Destroy() {
  // PENDING(events): MissionCenterProgressBannerQueueService.ClearStaleMainSceneQueues
  Guarded("end of home's music", [] { AudioService::Instance().StopSongFinal(); });
  Guarded("end of home's dialogs", [] { DialogService::Instance().CloseAllDialogsSilent(); });
  InputListener::Instance().ResetLock();
}
}  // namespace game
