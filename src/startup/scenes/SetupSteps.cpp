#include "startup/scenes/SetupSteps.h"

#include "backend/BackendService.h"
#include "backend/GameBackendService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "engine/Failure.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/ItemTagService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelModifierService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "player/DelayedRewardService.h"
#include "player/LifeService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "startup/UnintentionalQuitService.h"
#include "startup/gates/GateService.h"
#include "startup/scenes/GameStartupProfilerService.h"
#include "startup/scenes/LoadingSpriteControllerService.h"
#include "startup/upgrades/UnlimitedInventoryLimitUtil.h"
#include "startup/upgrades/VersionUpgradeService.h"
#include "system/AudioService.h"
#include "system/DevicePerformanceDetectorService.h"
#include "system/DynamicQualityService.h"
#include "system/FocusService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"

namespace game {
using As = ProfilerIdentifier;

namespace {
// A service that is a scene component, on an object of its own.
template <class T>
T& AddService(const char* objectName) {
  auto& scope = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::ApplicationScope);
  return SceneObject::Create(objectName, &scope.ScopeObject()).Add<T>();
}

void SetupDatabase() {
  DatabaseHelperService::Instance().Initialize();
  auto& general = GeneralDao::Instance();
  UserService::SetUser(general.CurrentUserId());
  general.CalculateTimeSinceLastLaunch();
}
void SetupBackendService() {
  AddService<BackendService>("BackendServiceScenenode");
  GameBackendService::Instance().Initialize();
  GateService::Instance().Initialize();
  GameBackendService::Instance().Ping();
}
void SendGameStartCommands() {
  CommandList commands;
  // PENDING(abtest): AbAndSegmentRelatedDataMediator.AddAbAndSegmentRelatedDataCommand
  // PENDING(analytics): AppsflyerBackendFacade.TryAddUpdateDeviceMetadataCommand
  // PENDING(shop): WebStoreDataService.AddGetWebStoreDataCommand
  if (!commands.empty()) GameBackendService::Instance().Send(std::move(commands));
}
void SetupAudio() {
  AddService<AudioService>("AudioServiceScenenode").Initialize();
}
void SetupTimeService() {
  AddService<TimeService>("TimeServiceScenenode").Initialize();
}
void SetupDialogService() {
  DialogService::Instance();
  ModalBackdropService::Instance();
}

struct SetupStep {
  const char* Name;
  ProfilerIdentifier TimedAs;
  // After a crash the last of these says how far the start has come. Empty: the step leaves the one before.
  const char* State;
  void (*Run)() = nullptr;
};

// What a mark names without an operation is initialized.
constexpr SetupStep Steps[] = {
    {"SetupFocusService", As::SkipProfiling, "", [] { AddService<FocusService>("FocusServiceScenenode"); }},
    // PENDING(analytics): unless AnalyticsAPIService is initialized: it, AnalyticsEventSender, and
    // AnalyticsCommonDataService, which then sends consent, tracking and preference events
    {"SetupAnalytics", As::Analytics, ""},
    {"SetupBilling", As::Billing, ""},            // PENDING(shop): BillingAPIService
    {"SetupFirebase", As::Firebase, "Firebase"},  // PENDING(analytics): FirebaseService
    {"SetupDatabase", As::Database, "", SetupDatabase},
    // PENDING(analytics): HelvixAnalyticsService.TryInitialize
    {"SetupHelvixAnalytics", As::HelvixAnalytics, "Database"},
    // PENDING(levels): GameplaySaveService, then GameplayLoadService, after this one
    {"SetupUnintentionalQuitService", As::UnintentionalQuitService, "UnintentionalQuitService",
     [] { UnintentionalQuitService::Instance().Initialize(); }},
    {"SetupNotifications", As::Notifications, "Notification"},  // PENDING(social): NotificationService
    {"SetupHapticFeedback", As::HapticFeedbackService, "HapticFeedbackService",
     [] { HapticFeedbackService::Instance().Initialize(); }},
    {"ResolveVersionUpgrades", As::SkipProfiling, "ResolveVersion",
     [] { VersionUpgradeService::TryResolveVersionUpgrades(Constants::GameVersion()); }},
    // PENDING(assets): AssetCatalogService
    {"SetUpAssetManagementService", As::AssetManagementService, "AssetManagementService"},
    {"SetupFacebook", As::Facebook, "Facebook"},  // PENDING(social): FacebookService
    // PENDING(social): AppleSignInUtils.CheckSignInWithAppleState
    {"SetupAppleSignIn", As::AppleSignIn, "AppleSignIn"},
    {"SetupBackendService", As::BackendService, "BackendService", SetupBackendService},
    {"SetupDevicePerformanceDetector", As::SetupDevicePerformanceDetector, "DevicePerformanceDetector",
     [] { DevicePerformanceDetectorService::Instance(); }},
    // PENDING(analytics): AppsFlyerCheatPreventionService
    {"SetupAppsflyerCheatPrevention", As::SkipProfiling, "AppsflyerCheatPrevention"},
    // PENDING(analytics): AppsFlyerService.StartAppsFlyer, then AppsFlyerEventSenderService
    {"SetupAppsflyer", As::Appsflyer, "Appsflyer"},
    {"SetupItemTypeService", As::ItemTypeService, "ItemTypeService", [] { ItemTypeService::Instance().Initialize(); }},
    {"SetupTimeService", As::SkipProfiling, "Time", SetupTimeService},
    // PENDING(abtest): AbAndSegmentRelatedDataMediator, then SegmentVariantRelatedDataResolverService
    {"SetupAbAndSegmentRelatedData", As::AbAndSegmentRelatedDataFetch, "AbAndSegmentRelatedDataFetch"},
    // PENDING(shop): WebStoreDataService, then WebStorePurchaseService with a new XsollaWebStoreProvider
    {"SetupWebStore", As::WebStore, "WebStoreData"},
    {"SendGameStartCommands", As::GameStartCommands, "GameStartCommands", SendGameStartCommands},
    // PENDING(levels): DynamicLevelDownloadService and DynamicLevelFileService, each on an object
    // "...Scenenode"
    {"SetupDynamicLevelDownloadAndFileServices", As::DynamicLevelDownloadAndFileServices,
     "DynamicLevelDownloadAndFileServices"},
    {"SetupHelpshift", As::Helpshift, "Helpshift"},  // PENDING(social): HelpshiftService
    // PENDING(social): NotificationService.RegisterRemoteNotificationTokenToServices
    {"RegisterRemoteNotificationTokenToServices", As::NotificationTokenRegistration, "NotificationTokenRegistration"},
    // PENDING(abtest): UserSegmentationService
    {"SetupSegmentationService", As::SetupSegmentationService, "SetupSegmentationService"},
    // PENDING(abtest): DynamicSuperBallService.InitializeWithDefaultValues, then AbTestService
    {"SetupAbTests", As::AbTestService, "AbTestService"},
    {"SetupAudio", As::AudioService, "AudioService", SetupAudio},
    {"SetupItemTagService", As::SetupItemTagService, "SetupItemTagService",
     [] { ItemTagService::Instance().Initialize(); }},
    {"LimitUnlimitedInventories", As::SkipProfiling, "LimitUnlimitedInventories",
     UnlimitedInventoryLimitUtil::TryLimitUnlimitedInventories},
    {"SetupDialogService", As::SkipProfiling, "Dialog", SetupDialogService},
    // PENDING(social/chat): BadWordFilterService with the device's language
    {"SetupBadWordFilter", As::BadWordFilter, "BadWordFilter"},
    {"SetupMainSceneTutorials", As::SkipProfiling, "", [] { MainSceneTutorialService::Instance().Initialize(); }},
    // PENDING(events): CrownRush, Marathon, HelmetRush, DuckRace, TeamChest, JetpackRide, SpaceTrip, RivetPass,
    // RiriDuda, TeamBattle, MissionCenter, TreasureCave, Merge, ItemHunt: each one's EventService, in this
    // order
    {"SetupEvents", As::Events, "Events"},
    {"SetupCollection", As::Collection, "Collection"},  // PENDING(collection): CollectionService
    // PENDING(social): ProfileService, then ProfileAssetManagementService
    {"SetUpProfileService", As::ProfileService, "ProfileService"},
    {"SetupMilestoneService", As::MilestoneService, "MilestoneService"},  // PENDING(social): MilestoneService
    {"SetupSuperBallService", As::SkipProfiling, "SuperBall"},            // PENDING(gameplay): SuperBallService
    {"SetupDailyBonus", As::SkipProfiling, "DailyBonus"},                 // PENDING(events): DailyBonusService
    // PENDING(shop): SingleOfferService, FlashOfferService, CoinFrenzyService, NoAdsOfferService
    {"SetupOffers", As::Offers, "Offers"},
    // PENDING(levels): PlayButtonTimeBasedRewardsService
    {"SetupTimeBasedRewards", As::SkipProfiling, "TimeBasedRewards"},
    {"SetupPackJourney", As::PackJourney, "PackJourney"},  // PENDING(levels): PackJourneyService
    // PENDING(modes/rescue): RescueFeatureService, RescueAssetManagementService, RescueAssetProvider,
    // RescueLevelUpdateService
    {"SetupRescue", As::RescueLevel, "Rescue"},
    // PENDING(assets): ItemPackAssetManagementService
    {"SetUpItemPackAssetManagementService", As::SkipProfiling, "ItemPackAssetManagementService"},
    {"StartDynamicQuality", As::SkipProfiling, "DynamicQuality",
     [] { DynamicQualityService::Instance().Initialize(); }},
    // PENDING(ui): TooltipInputDetectionService
    {"SetupTooltipInputDetection", As::SkipProfiling, "TooltipInputDetection"},
    {"SetupWelcomeBack", As::SkipProfiling, "WelcomeBack"},  // PENDING(levels): WelcomeBackService
    {"SetupSupportGift", As::SkipProfiling, "SupportGift"},  // PENDING(social): SupportGiftService
    {"SetupLevelModifierService", As::SkipProfiling, "LevelModifier",
     [] { LevelModifierService::Instance().Initialize(); }},
    {"SetupLoadingSpriteController", As::SkipProfiling, "SetupLoadingSpriteController",
     [] { LoadingSpriteControllerService::Instance(); }},
    {"SetupLegalService", As::SkipProfiling, "LegalService"},  // PENDING(social): LegalOperationsService
    {"SetupAdService", As::Ads, "AdService"},                  // PENDING(abtest): AdService
    {"SetupLifeService", As::LifeService, "LifeService", [] { LifeService::Instance().Initialize(); }},
    {"SetupDelayedRewardService", As::DelayedRewardService, "DelayedRewardService",
     [] { DelayedRewardService::Instance().Initialize(); }},
    // PENDING(mainscene): HomePageCrateRewardService
    {"SetupHomePageCrateRewardService", As::DelayedRewardService, "HomePageCrateRewardService"},
};

void RecordState(std::string_view state) {
  // PENDING(analytics): FirebaseService.SetInitializationState
  LogManager::LogInfo(LogTag::Scene, "Initialization state is {}", state);
}
}  // namespace

bool RunSetupSteps() {
  auto& profiler = GameStartupProfilerService::Instance();
  for (const SetupStep& step : Steps) {
    bool isDone = true;
    profiler.StartProfiling(step.TimedAs);
    if (step.Run) try {
        step.Run();
      } catch (...) {
        // A second window of the same player ends here.
        if (step.Run == SetupDatabase) return FailGame(CaughtText()), false;
        LogManager::ReportError(LogTag::Scene, "{} has failed: {}", step.Name, CaughtText());
        isDone = false;
      }
    profiler.StopProfiling(step.TimedAs);
    if (isDone && *step.State) RecordState(step.State);
  }
  RecordState("Completed");
  return true;
}
}  // namespace game
