/*
 * Sets up the services of the game in one fixed order and records how far the start has come.
 * RunSetupSteps walks through the table Steps from top to bottom, times each row, runs its
 * function and, when that succeeds, passes the state of the row to the crash reports. A step that
 * throws is reported and the next one runs, except for the database, without which the start ends.
 * Later rows build on earlier ones, so a new row belongs below those whose services it uses.
 */
#include "startup/scenes/SetupSteps.h"

#include "abtest/AbAndSegmentRelatedDataMediator.h"
#include "abtest/AbTestService.h"
#include "abtest/SegmentVariantRelatedDataResolverService.h"
#include "abtest/UserSegmentationService.h"
#include "abtest/remoteconfig/RemoteConfigurationService.h"
#include "ads/AdService.h"
#include "analytics/AnalyticsAPIService.h"
#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/GeneralPreferencesAnalytics.h"
#include "analytics/KitSettings.h"
#include "analytics/attribution/AppsFlyerCheatPreventionService.h"
#include "analytics/attribution/AppsFlyerEventSenderService.h"
#include "analytics/attribution/AppsflyerBackendFacade.h"
#include "assets/content/AssetCatalogService.h"
#include "backend/BackendService.h"
#include "backend/GameBackendService.h"
#include "collection/packs/HomePageCrateRewardService.h"
#include "collection/season/CollectionFlow.h"
#include "collection/season/CollectionService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "engine/Failure.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/Notifications.h"
#include "engine/device/SignInKit.h"
#include "events/SetupEvents.h"
#include "events/dailybonus/DailyBonusService.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/EarlyExceptionCatcher.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/InitializeService.h"
#include "levels/WelcomeBackService.h"
#include "levels/data/ItemTagService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelModifierService.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "levels/packs/PackJourneyService.h"
#include "levels/saves/GameplaySaveService.h"
#include "levels/session/LevelDifficultyRewardService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "modes/rescue/feature/RescueAssetManagementService.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "player/DelayedRewardService.h"
#include "player/LevelWonClaimSortService.h"
#include "player/LifeService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "publisher/HelvixAnalyticsService.h"
#include "shop/SetupOffers.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/list/ShopDialogService.h"
#include "shop/webstore/WebStoreDataService.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "social/account/ATTUtils.h"
#include "social/account/AppleSignInUtils.h"
#include "social/account/ConsentUtils.h"
#include "social/account/UserLoginService.h"
#include "social/chat/wordfilter/BadWordFilterService.h"
#include "social/legal/AgeVerificationService.h"
#include "social/legal/LegalOperationsService.h"
#include "social/milestones/MilestoneService.h"
#include "social/notifications/NotificationService.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileService.h"
#include "social/support/HelpshiftService.h"
#include "startup/UnintentionalQuitService.h"
#include "startup/gates/GateService.h"
#include "startup/scenes/GameStartupProfilerService.h"
#include "startup/upgrades/VersionUpgradeService.h"
#include "superball/DynamicSuperBallService.h"
#include "superball/SuperBallService.h"
#include "system/AudioService.h"
#include "system/DevicePerformanceDetectorService.h"
#include "system/DynamicQualityService.h"
#include "system/FocusService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/tooltips/TooltipInputDetectionService.h"

namespace game {
using As = ProfilerIdentifier;

namespace {
// Adds a service that is a scene component, on an object of its own.
template <class T>
T& AddService(const char* objectName) {
  // The application scope must be open, which OpenLoadingScreen sees to before the steps run. As
  // the object hangs below the scope object, the component belongs to this run of the game, and a
  // restart adds a new one.
  auto& scope = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::ApplicationScope);
  return SceneObject::Create(objectName, &scope.ScopeObject()).Add<T>();
}

void SetupAnalytics() {
  AnalyticsAPIService::Instance().Initialize();
  // These events are handed over as a callback and go out when AnalyticsCommonDataService calls
  // it, which need not be within this step.
  AnalyticsCommonDataService::Instance().Initialize([] {
    ConsentUtils::TrySendConsentEvents();
    ATTUtils::TrySendATTStatusEvent();
    GeneralPreferencesAnalytics::TrySendInitialPreferenceAnalytics();
  });
}
void SetupBilling() {
  BillingAPIService::Instance().Initialize();
  ShopDialogService::Open();
}
void SetupCrashReporter() {
  // RecordState writes to the crash reporter that is started here. The rows above this one in the
  // table therefore have an empty State.
  const auto settings = Settings::Section<KitSettings>("CrashReports");
  CrashReporter::Instance().Start(settings.Address, settings.Key);
}
void SetupDatabase() {
  DatabaseHelperService::Instance().Initialize();
  // A pending change of the login is carried out between opening the database and reading the
  // user, so the id given to UserService is the one that holds afterwards. An exception from any
  // of these calls ends the whole start.
  UserLoginService::Instance().CarryOutChange();
  auto& general = GeneralDao::Instance();
  UserService::SetUser(general.CurrentUserId());
  general.CalculateTimeSinceLastLaunch();
}
void SetupSavedLevels() {
  UnintentionalQuitService::Instance().Initialize();
  GameplaySaveService::Instance().Initialize();
}
void SetupFacebook() {
  // The player's answer about tracking is known by now, because ShowStartupPopups is awaited
  // before the setup steps begin.
  SignInKit::Instance().ActivateApp(
      {.IsAdvertiserTrackingEnabled = ATTUtils::IsTrackingAllowed(), .IsAdvertiserIDCollectionEnabled = true});
}
void SetupBackendService() {
  AddService<BackendService>("BackendServiceScenenode");
  GameBackendService::Instance().Initialize();
  GateService::Instance().Initialize();
  RemoteConfigurationService::Instance();  // made before the ping, to hear its answer
  GameBackendService::Instance().Ping();
  // Only sends the request. InitializeGame waits for the outcome with WaitForProgress when all
  // steps are through.
  UserLoginService::Instance().TryRequestProgress();
}
void SetupAppsflyer() {
  AppsFlyerService::Instance().StartAppsFlyer();
  AppsFlyerEventSenderService::Instance().Initialize();
}
void SetupAbAndSegmentRelatedDataFetch() {
  AbAndSegmentRelatedDataMediator::Instance().Initialize();
  SegmentVariantRelatedDataResolverService::Instance().Initialize();
}
void SetupAbTests() {
  // The default values come before the AB tests are initialized, so the service has something to
  // work with whatever the tests bring.
  DynamicSuperBallService::Instance().InitializeWithDefaultValues();
  AbTestService::Instance().Initialize();
  LevelDifficultyRewardService::Instance().Initialize();
}
void SetupWebStore() {
  WebStoreDataService::Instance().Initialize();
  WebStorePurchaseService::Instance().Initialize();
}
// Gathers what several services want from the server at the start and sends it as one request
// instead of three. The rows for the segment data, Appsflyer and the web store stand above this
// one in the table, so these services have been initialized when they are asked for their
// commands.
void SendGameStartCommands() {
  CommandList commands;
  AbAndSegmentRelatedDataMediator::Instance().AddAbAndSegmentRelatedDataCommand(commands);

  AppsflyerBackendFacade::Instance().TryAddUpdateDeviceMetadataCommand(commands);

  WebStoreDataService::AddGetWebStoreDataCommand(commands);

  // The services may have nothing to ask for, and an empty list is not worth a request.
  if (!commands.empty()) GameBackendService::Instance().Send(std::move(commands));
}
void SetupAudio() {
  // Until this has run, KeepSilentWhileCovered finds no audio service and does nothing.
  AddService<AudioService>("AudioServiceScenenode").Initialize();
}
void SetupTimeService() {
  AddService<TimeService>("TimeServiceScenenode").Initialize();
}
void SetupDialogService() {
  // Asking for the instance is all that is needed here: it makes the service now and not at its
  // first use. The result is left unused on purpose.
  DialogService::Instance();
  ModalBackdropService::Instance();
}
void SetupCollection() {
  CollectionService::Instance().Initialize();
  CollectionFlow::Instance().Initialize();
}
void SetupProfiles() {
  ProfileService::Instance().Initialize();
  ProfileAssetManagementService::Instance().Initialize();
}
void SetupRescueLevels() {
  RescueFeatureService::Instance().Initialize();
  RescueAssetManagementService::Instance().Initialize();
}
void SetupLegalServices() {
  LegalOperationsService::Instance().Initialize();
  AgeVerificationService::Instance().Initialize();
}
void SetupDelayedRewards() {
  DelayedRewardService::Instance().Initialize();
  LevelWonClaimSortService::Instance().Initialize();
}

// Finds the identifier with the same name while the table is compiled. The position in Names is
// taken as the value, so a name at index 4 becomes the identifier with value 4; this holds only
// while the enum counts up from 0 without gaps, in the order of Names. An unknown or misspelt name
// is no error, the step just goes untimed.
constexpr ProfilerIdentifier IdentifierOf(std::string_view name) {
  const auto& names = EnumNames<As>::Names;
  const auto found = std::ranges::find(names, name);
  return found == std::end(names) ? As::SkipProfiling : As(found - std::begin(names));
}
// One row of the table. The last two members are derived from Name unless a row gives them, so
// {"Facebook", SetupFacebook} is looked up as "Facebook" and also records that state. Name has to
// stay the first member, because the defaults read it. Values are given by position: a row that
// wants its own State must spell out TimedAs too, even where the lookup would have found the same.
struct SetupStep {
  std::string_view Name;
  void (*Run)();
  // A step is timed if ProfilerIdentifier has its name. The few that are timed under another name say so.
  ProfilerIdentifier TimedAs = IdentifierOf(Name);
  // Crash reports have the last State, which says how far the start has come. An empty one leaves that of the step
  // before.
  std::string_view State = Name;
};

// For steps that have nothing to do here. The report of the start names them all the same.
constexpr void (*StartsByItself)() = nullptr;

// An empty line between two rows lets two people change them at the same time.
constexpr SetupStep Steps[] = {
    {"FocusService", [] { AddService<FocusService>("FocusServiceScenenode"); }, As::SkipProfiling, ""},

    {"Analytics", SetupAnalytics, As::Analytics, ""},

    {"Billing", SetupBilling, As::Billing, ""},

    {"Firebase", SetupCrashReporter},

    {"Database", SetupDatabase, As::Database, ""},

    {"HelvixAnalytics", [] { HelvixAnalyticsService::Instance().TryInitialize(); }, As::HelvixAnalytics, "Database"},

    {"UnintentionalQuitService", SetupSavedLevels},

    {"Notifications", InitializeService<NotificationService>, As::Notifications, "Notification"},

    {"HapticFeedbackService", InitializeService<HapticFeedbackService>},
    {"ResolveVersion", [] { VersionUpgradeService::TryResolveVersionUpgrades(Constants::GameVersion()); }},

    {"AssetManagementService", InitializeService<AssetCatalogService>},

    {"Facebook", SetupFacebook},
    {"AppleSignIn", AppleSignInUtils::CheckSignInWithAppleState},
    {"BackendService", SetupBackendService},
    {"DevicePerformanceDetector", [] { DevicePerformanceDetectorService::Instance(); },
     As::SetupDevicePerformanceDetector},

    {"AppsflyerCheatPrevention", InitializeService<AppsFlyerCheatPreventionService>},

    {"Appsflyer", SetupAppsflyer},

    {"ItemTypeService", InitializeService<ItemTypeService>},
    {"Time", SetupTimeService},

    {"AbAndSegmentRelatedDataFetch", SetupAbAndSegmentRelatedDataFetch},

    {"WebStoreData", SetupWebStore, As::WebStore},

    {"GameStartCommands", SendGameStartCommands},

    {"DynamicLevelDownloadAndFileServices", InitializeService<DynamicLevelService>},

    {"Helpshift", InitializeService<HelpshiftService>},
    {"NotificationTokenRegistration",
     [] { HelpshiftService::Instance().RegisterPushTokenToHelpshift(Notifications::Instance().PushToken()); }},

    {"SetupSegmentationService", InitializeService<UserSegmentationService>},

    {"AbTestService", SetupAbTests},

    {"AudioService", SetupAudio},
    {"SetupItemTagService", InitializeService<ItemTagService>},
    {"LimitUnlimitedInventories", StartsByItself},  // when home opens, because nobody has told the time yet
    {"Dialog", SetupDialogService},

    {"BadWordFilter", [] { BadWordFilterService::Instance().Initialize(Constants::DeviceLanguage()); }},

    {"MainSceneTutorials", InitializeService<MainSceneTutorialService>, As::SkipProfiling, ""},
    {"Events", SetupEvents},

    {"Collection", SetupCollection},

    {"ProfileService", SetupProfiles},

    {"MilestoneService", InitializeService<MilestoneService>},

    {"SuperBall", InitializeService<SuperBallService>},

    {"DailyBonus", InitializeService<DailyBonusService>},

    {"Offers", SetupOffers},

    {"TimeBasedRewards", StartsByItself},
    {"PackJourney", InitializeService<PackJourneyService>},

    {"Rescue", SetupRescueLevels, As::RescueLevel},

    {"ItemPackAssetManagementService", InitializeService<ItemPackAssetManagementService>},
    {"DynamicQuality", InitializeService<DynamicQualityService>},

    {"TooltipInputDetection", InitializeService<TooltipInputDetectionService>},

    {"WelcomeBack", InitializeService<WelcomeBackService>},

    {"SupportGift", StartsByItself},

    {"LevelModifier", InitializeService<LevelModifierService>},

    {"SetupLoadingSpriteController", StartsByItself},
    {"LegalService", SetupLegalServices},

    {"AdService", InitializeService<AdService>, As::Ads},

    {"LifeService", InitializeService<LifeService>},
    {"DelayedRewardService", SetupDelayedRewards},

    {"HomePageCrateRewardService", InitializeService<HomePageCrateRewardService>, As::DelayedRewardService},

    {"EmbeddedCatalog", StartsByItself, As::EmbeddedCatalog, ""},  // AssetManagementService has read them
};

// Each call overwrites the key, and it is made after a step has succeeded. A report with the state
// "Facebook" thus comes from a crash in a later step, not in that one. The names can lag behind
// the rows: Database records nothing, and HelvixAnalytics records "Database" when both are done.
void RecordState(std::string_view state) {
  CrashReporter::Instance().SetKey("InitializationState", std::string(state));
  LogManager::LogInfo(LogTag::Scene, "Initialization state is {}", state);
}
}  // namespace

// True means that the steps were gone through, not that each has succeeded. False comes only from
// a failed database, and InitializeGame then stops.
bool RunSetupSteps() {
  auto& profiler = GameStartupProfilerService::Instance();
  for (const SetupStep& step : Steps) {
    bool isDone = true;
    profiler.StartProfiling(step.TimedAs);
    // The try block encloses a single step, so one broken service does not keep the others from
    // starting. Later steps must therefore cope with an earlier one that has failed. A row without
    // a function skips the block and counts as done, so its state is still recorded.
    if (step.Run) try {
        step.Run();
      } catch (...) {
        // The text has to be taken inside the handler, where the exception is still the current
        // one.
        const std::string reason = CaughtText();
        LogManager::ReportError(LogTag::Scene, "{} has failed: {}", step.Name, reason);
        // A second window of the same player ends here. If there is no space left, a popup says so, and then ends the
        // game.
        if (step.Run == SetupDatabase) {
          // The row is recognised by its function, so it can be renamed freely, but another
          // function in its place would lose this treatment. On a full disk FailGame is left out,
          // because the popup that SceneManager::Created has subscribed speaks to the player
          // instead.
          if (!EarlyExceptionCatcher::IsAboutFullDisk(reason)) FailGame(reason);
          return false;
        }
        isDone = false;
      }
    // Reached by failed steps as well, so that a measurement begun above is also ended when the
    // start goes on.
    profiler.StopProfiling(step.TimedAs);
    // A failed step leaves the state of the last one that succeeded. If Helpshift throws, the key
    // stays at "DynamicLevelDownloadAndFileServices" until NotificationTokenRegistration is done.
    if (isDone && !step.State.empty()) RecordState(step.State);
  }
  // Recorded even if single steps have failed; their errors are found in the log under the name of
  // the step.
  RecordState("Completed");
  return true;
}
}  // namespace game
