#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace game {
// The steps of the start that are timed. Reports carry these names.
// clang-format off
#define PROFILER_IDENTIFIERS(Step) \
  Step(Analytics) Step(Billing) Step(Firebase) Step(Database) Step(Notifications) Step(AssetManagementService) \
  Step(Facebook) Step(Appsflyer) Step(AppleSignIn) Step(BackendService) Step(ItemTypeService) \
  Step(DynamicLevelDownloadAndFileServices) Step(Helpshift) Step(NotificationTokenRegistration) Step(AbTestService) \
  Step(AudioService) Step(HapticFeedbackService) Step(SetupItemTagService) Step(BadWordFilter) Step(Events) \
  Step(Offers) Step(PackJourney) Step(ATTPopup) Step(VPPAShown) Step(ConsentShown) Step(NotificationPopup) \
  Step(SetupSegmentationService) Step(UnintentionalQuitService) Step(HelvixAnalytics) Step(EarlyAbConsume) \
  Step(LifeService) Step(ProfileService) Step(MilestoneService) Step(WelcomeBackDelay) Step(Collection) \
  Step(DelayedRewardService) Step(SetupDevicePerformanceDetector) Step(AbAndSegmentRelatedDataFetch) \
  Step(GameStartCommands) Step(Ads) Step(RescueLevel) Step(EmbeddedCatalog) Step(WebStore)
// clang-format on
#define AS_ENUMERATOR(name) name,
enum class ProfilerIdentifier { SkipProfiling = -1, PROFILER_IDENTIFIERS(AS_ENUMERATOR) };
#undef AS_ENUMERATOR
}  // namespace game

template <>
struct engine::EnumNames<game::ProfilerIdentifier> {
#define AS_TEXT(name) #name,
  static constexpr std::string_view Names[] = {PROFILER_IDENTIFIERS(AS_TEXT)};
#undef AS_TEXT
};
#undef PROFILER_IDENTIFIERS
