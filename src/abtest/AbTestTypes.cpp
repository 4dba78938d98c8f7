/*
 * Connects each type of test with the feature it changes. A subject is a pair of functions, one
 * that applies a test's data and one that undoes it; most come from the template Of, and a few
 * features have functions of their own. AbTestService finds a row by the server's name or by the
 * stored name, calls the pair and follows the row's rules. A second list names types that have no
 * subject any more, so that their stored rows can still be deleted.
 */
#include "abtest/AbTestTypes.h"

#include <algorithm>

#include "abtest/services/AdAbService.h"
#include "abtest/services/BeginnerBundleOnOffAbService.h"
#include "abtest/services/ClientLevelAbService.h"
#include "abtest/services/CoinFreeEgoEarlyAbService.h"
#include "abtest/services/DailyBonusAbService.h"
#include "abtest/services/DynamicSuperBallAbService.h"
#include "abtest/services/EgoAbService.h"
#include "abtest/services/EgoTimeAbService.h"
#include "abtest/services/FlashOfferAbService.h"
#include "abtest/services/FtueTutorialEarlyAbService.h"
#include "abtest/services/GameplaySpeedAbService.h"
#include "abtest/services/HintAbService.h"
#include "abtest/services/LevelDifficultyCoinAbService.h"
#include "abtest/services/LevelTableAbService.h"
#include "abtest/services/LightningTargetLogicAbService.h"
#include "abtest/services/LocalNotificationAbService.h"
#include "abtest/services/MainSceneFlowSpeedAbService.h"
#include "abtest/services/OfferAbServices.h"
#include "abtest/services/PackLevelAbService.h"
#include "abtest/services/PostPurchaseModificationAbService.h"
#include "abtest/services/RescueLevelAbService.h"
#include "abtest/services/ShopAbService.h"
#include "abtest/services/StarGainAbService.h"
#include "abtest/services/SuperBallAbService.h"
#include "abtest/services/TimerFloatingTextAbService.h"
#include "abtest/services/WelcomeBackAbService.h"
#include "database/dao/AbTestDaos.h"
#include "engine/Engine.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/InventoryService.h"

namespace game {
namespace {
// Fits services that need nothing but the data. Whether the test is new is ignored, so entering
// and restoring do the same, and a test without data hands over an empty text.
template <class S>
void Initialize(const AbTestEntity& test, bool) {
  S::Instance().Initialize(test.AbData.value_or(""));
}
// Resets the whole service, whichever test ends. That is why AbTestService afterwards restores the
// types that have the same Reset.
template <class S>
void Reset(const AbTestEntity&) {
  S::Instance().Reset();
}
// Every use of Of with the same service yields the same two function pointers. AbTestService
// relies on this when it compares Reset pointers to find types that share a subject; a lambda or
// wrapper for each row would break it.
template <class S>
constexpr AbTestSubject Of{Initialize<S>, Reset<S>};

// The key contains the test's id, so several of these tests can be stored side by side, as
// EachCounts requires.
void StoreSplashScreen(const AbTestEntity& test, bool) {
  KeyPrefsUtils::SplashLoadingAbState(test.Id).Set(test.AbData.value_or(""));
}
// Removes just the key of the test that ends; other splash screens stay.
void DeleteSplashScreen(const AbTestEntity& test) {
  KeyPrefsUtils::SplashLoadingAbState(test.Id).Delete();
}
constexpr AbTestSubject SplashScreen{StoreSplashScreen, DeleteSplashScreen};

// Beyond the first levels, a new test does not change whether there is a bonus before the game is restarted.
void InitializeDailyBonus(const AbTestEntity& test, bool isNew) {
  constexpr int firstLevelWithBonus = 5;
  // The second argument is true for a new test at level 5 and false for one at level 4. Restoring
  // passes isNew as false, so it is false then at any level.
  DailyBonusAbService::Instance().Initialize(
      test.AbData.value_or(""), isNew && InventoryService::Instance().CurrentLevel() >= firstLevelWithBonus);
}
// Only the beginning is special; the end uses the common Reset.
constexpr AbTestSubject DailyBonus{InitializeDailyBonus, Reset<DailyBonusAbService>};

// This service is ended through Terminate instead of the common Reset.
void TerminateSuperBall(const AbTestEntity&) {
  SuperBallAbService::Instance().Terminate();
}
constexpr AbTestSubject SuperBall{Initialize<SuperBallAbService>, TerminateSuperBall};

// The service needs the variant's id besides the data, which the common Initialize does not pass.
void InitializeDynamicSuperBall(const AbTestEntity& test, bool) {
  DynamicSuperBallAbService::Instance().Initialize(test.AbData.value_or(""), test.VariantId);
}
constexpr AbTestSubject DynamicSuperBall{InitializeDynamicSuperBall, Reset<DynamicSuperBallAbService>};

// Each test has a folder of its own: id 7 deletes Levels/AbTestLevels7 and leaves the levels of
// other tests. A folder that does not exist is no error for remove_all. If deleting fails, it
// throws, and AbTestService then keeps the row, so that a later list can try again.
void DeleteLevels(const AbTestEntity& test) {
  std::filesystem::remove_all(Engine::Instance().Options().Data / "Levels" / fmt::format("AbTestLevels{}", test.Id));
}
// A test of levels changes nothing when it begins; its levels are deleted when it ends.
constexpr AbTestSubject Levels{nullptr, DeleteLevels};
// A test that changes nothing in the game. Analytics is told when the player reaches what it is about.
constexpr AbTestSubject Nothing;

using enum AbTestType::Rule;
// Blank lines keep changes of two features from conflicting.
constexpr AbTestType Types[] = {
    {"splash-loading", SplashScreen, Downloaded | EachCounts},
    {"shop", Of<ShopAbService>, Downloaded},
    {"ego-zo", Of<EgoAbService>},
    {"client-level", Of<ClientLevelAbService>, NewestCounts},
    {"level-table", Of<LevelTableAbService>},
    {"hint_v2", Of<HintAbService>},
    {"star-gain-threshold", Of<StarGainAbService>},
    {"pack-level-coin-ab", Of<PackLevelAbService>},
    {"lightning-target-logic", Of<LightningTargetLogicAbService>},
    {"level-difficulty-reward", Of<LevelDifficultyCoinAbService>},
    {"timer-floating-text", Of<TimerFloatingTextAbService>},
    {"main-screen-flow-timescale", Of<MainSceneFlowSpeedAbService>},
    {"gameplay-speed", Of<GameplaySpeedAbService>},
    {"local-notification", Of<LocalNotificationAbService>, KeepsConditions},
    {"welcome-back", Of<WelcomeBackAbService>, 0, "welcome-back-v2"},
    {"post-purchase-modification", Of<PostPurchaseModificationAbService>},
    {"starter-offer", Of<StarterOfferAbService>},

    {"special-offer", Of<SpecialOfferAbService>},
    {"daily-bonus-on-off", DailyBonus},
    {"beginner-bundle-on-off", Of<BeginnerBundleOnOffAbService>},
    {"ego-time", Of<EgoTimeAbService>},
    {"flash-offer", Of<FlashOfferAbService>},
    {"super-ball", SuperBall},
    {"early-ab-ftue", Of<FtueTutorialEarlyAbService>, Early},
    {"early-ab-coin-free-ego", Of<CoinFreeEgoEarlyAbService>, Early},
    {"coin-frenzy", Of<CoinFrenzyAbService>},
    {"dynamic-super-ball", DynamicSuperBall},
    {"ad", Of<AdAbService>},

    {"early-ab-rescue-level", Of<RescueLevelAbService>},
    {"rescue-level", Of<RescueLevelAbService>},
    {"level", Levels, Downloaded},
    {"zo-generic", Nothing},
};

// The game no longer has these types of tests, but may still have some of them stored.
constexpr std::string_view FinishedTypes[] = {"star-chest",
                                              "android-haptic",
                                              "space-trip",
                                              "star-race-data",
                                              "event-lock-view",
                                              "level-chest",
                                              "mine-dash-force-pop-up",
                                              "play-button-time-based-rewards",
                                              "treasure-cave",
                                              "mine-dash-life",
                                              "welcome-back",
                                              "mine-dash-stage",
                                              "collection",
                                              "mine-dash-stage-coin-reward",
                                              "daily-bonus-force-show",
                                              "helmet-rush",
                                              "singular-lock-view",
                                              "rivet-pass",
                                              "team-battle-marathon",
                                              "mission-center",
                                              "key-challenge",
                                              "chiefs-tool",
                                              "jetpack-ride",
                                              "instant-play",
                                              "life-request-period",
                                              "dlc",
                                              "mine-dash-stage-level-coin"};
}  // namespace

// The span refers to a constant array, so iterators and references into it stay valid for the
// whole run, and those from separate calls can be compared. The order of the rows is the order in
// which stored tests are restored. A row holds the server's name, the subject, the rules and,
// where it differs, the stored name.
std::span<const AbTestType> AbTestTypes() {
  return Types;
}
// Expects the stored name, not the server's. "welcome-back" shows the difference: rows stored
// under it belong to a finished type, while tests that the server calls so today are stored as
// "welcome-back-v2". A type that leaves the table above has to be named here, or TerminateAbTest
// keeps its rows and logs a warning for each new list.
bool IsFinishedAbTestType(std::string_view storedName) {
  return std::ranges::find(FinishedTypes, storedName) != std::end(FinishedTypes);
}
}  // namespace game
