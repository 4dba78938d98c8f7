#include "startup/scenes/SetupSteps.h"

#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/rewards/DelayedRewardService.h"
#include "levels/data/ItemTagService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelModifierService.h"
#include "startup/AudioService.h"
#include "startup/FocusService.h"
#include "startup/HapticFeedbackService.h"
#include "startup/scenes/LoadingScreen.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"

namespace game {
using enum ServiceScopeType;

namespace {
// An object for a service that is a scene component.
template <class T>
T& AddService(const char* name) {
  auto& scope = *ScopeManager::Instance().GetServiceScope(ApplicationScope);
  return SceneObject::Create(name, &scope.ScopeObject()).Add<T>();
}

struct SetupStep {
  const char* Name;
  void (*Run)();
};

const SetupStep steps[] = {
    {"FocusService", [] { AddService<FocusService>("FocusService"); }},
    // PENDING(analytics): Analytics: AnalyticsAPIService, AnalyticsEventSender, AnalyticsCommonDataService
    // PENDING(shop): Billing: BillingAPIService
    // PENDING(analytics): Firebase: FirebaseService
    // PENDING(database): Database: DatabaseHelperService opens the general database, and UserService.SetUser the user's
    {"Database",
     [] {
       for (const auto scope : {GeneralDataScope, UserDataScope}) ScopeManager::Instance().CreateScope(scope);
     }},
    // PENDING(publisher): HelvixAnalytics: HelvixAnalyticsService.TryInitialize
    // PENDING(startup): UnintentionalQuitService
    // PENDING(levels): GameplaySaveService and GameplayLoadService
    // PENDING(social): Notification: NotificationService
    {"HapticFeedbackService", [] { HapticFeedbackService::Instance().Initialize(); }},
    // PENDING(startup): ResolveVersion: VersionUpgradeService
    // PENDING(assets): AssetManagementService: AssetCatalogService
    // PENDING(social): Facebook, then AppleSignIn
    // PENDING(backend): BackendService: GameBackendService, then its first ping
    // PENDING(startup): DevicePerformanceDetector
    // PENDING(analytics): AppsflyerCheatPrevention, then Appsflyer
    {"ItemTypeService", [] { ItemTypeService::Instance().Initialize(); }},
    // PENDING(startup): Time: TimeService
    // PENDING(abtest): AbAndSegmentRelatedDataFetch
    // PENDING(shop): WebStoreData
    // PENDING(backend): GameStartCommands
    // PENDING(levels): DynamicLevelDownloadAndFileServices
    // PENDING(social): Helpshift, then NotificationTokenRegistration
    // PENDING(abtest): SetupSegmentationService, then AbTestService
    {"AudioService", [] { AddService<AudioService>("AudioService").Initialize(); }},
    {"SetupItemTagService", [] { ItemTagService::Instance().Initialize(); }},
    // PENDING(startup): LimitUnlimitedInventories
    {"Dialog",
     [] {
       DialogService::Instance();
       ModalBackdropService::Instance();
     }},
    // PENDING(social/chat): BadWordFilter
    // PENDING(events): Events: the fourteen event services
    // PENDING(collection): Collection
    // PENDING(social): ProfileService, then MilestoneService
    // PENDING(gameplay): SuperBall
    // PENDING(events): DailyBonus
    // PENDING(shop): Offers
    // PENDING(levels): TimeBasedRewards, then PackJourney
    // PENDING(modes/rescue): Rescue
    // PENDING(assets): ItemPackAssetManagementService
    // PENDING(startup): DynamicQuality
    // PENDING(ui): TooltipInputDetection
    // PENDING(levels): WelcomeBack
    // PENDING(social): SupportGift
    {"LevelModifier", [] { LevelModifierService::Instance().Initialize(); }},
    // PENDING(startup): SetupLoadingSpriteController
    // PENDING(social): LegalService
    // PENDING(abtest): AdService
    // PENDING(startup): LifeService
    {"DelayedRewardService", [] { DelayedRewardService::Instance().Initialize(); }},
    // PENDING(mainscene): HomePageCrateRewardService
};
}  // namespace

void RunSetupSteps() {
  for (const SetupStep& step : steps) {
    Guarded(step.Name, step.Run);
    // PENDING(analytics): the crash reporter's initialisation state
    LogManager::LogInfo(LogTag::Scene, "Initialization state is {}", step.Name);
  }
}
}  // namespace game
