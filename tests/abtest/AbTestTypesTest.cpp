// What each type of A/B test changes: its text goes in, the values that features read come out, and when the test is
// over the built-in ones are back.
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "abtest/services/BeginnerBundleOnOffAbService.h"
#include "abtest/services/ClientLevelAbService.h"
#include "abtest/services/CoinFreeEgoEarlyAbService.h"
#include "abtest/services/DailyBonusAbService.h"
#include "abtest/services/EgoAbService.h"
#include "abtest/services/EgoTimeAbService.h"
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
#include "abtest/services/StarGainAbService.h"
#include "abtest/services/SuperBallAbService.h"
#include "abtest/services/TimerFloatingTextAbService.h"
#include "database/dao/LevelModificationDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "player/InventoryService.h"
#include "tests/abtest/AbTests.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
template <class... T>
std::string Text(const T&... values) {
  return fmt::format("{}", fmt::join(std::tuple(values...), " "));
}
std::string Hints() {
  const HintAbData& data = HintAbService::Instance().HintAbData();
  return Text(fmt::to_string(fmt::join(data.HintCooldowns, ",")), data.HintDuration,
              fmt::to_string(fmt::join(data.CycleCooldowns, ",")), data.IsSmartHint);
}
std::string Speeds() {
  const GameplaySpeedData& data = GameplaySpeedAbService::Instance().GameplaySpeedData();
  return Text(data.MoveToHolder, data.ItemMatch, data.UndoBoosterFall);
}
std::string HomeSpeeds() {
  auto& service = MainSceneFlowSpeedAbService::Instance();
  return Text(service.GetBaseSpeedMultiplier(), service.GetFastSpeedMultiplier());
}
std::string Targets() {
  return fmt::to_string(
      fmt::join(LightningTargetLogicAbService::Instance().GetAvailableMatchFindFunctionIndexes(), ","));
}
std::string HardStars() {
  return fmt::to_string(fmt::join(StarGainAbService::Instance().GetStarRatios(1), " "));
}
std::string OfferCosts() {
  auto& service = EgoAbService::Instance();
  return Text(fmt::to_string(fmt::join(service.EgoCosts(), ",")), service.TimeSpaceCostInteraction());
}
// For a player who has declined two offers of time and three of room.
std::string OfferTimes() {
  auto& service = EgoTimeAbService::Instance();
  return Text(service.GetTimeEgoBaseTime(), service.GetTimeEgoTime(), service.GetSpaceEgoTime());
}
// For a super hard level that is won at the first try, for one at the second, and for a level with new things.
std::string LevelCoins() {
  static int level = 40;  // a level keeps the amount that it has once named, so each call takes another one
  ++level;
  auto& service = LevelDifficultyCoinAbService::Instance();
  return Text(service.GetDifficultyCoinAmount(2, level, 0).Amount, service.GetDifficultyCoinAmount(2, level, 1).Amount,
              service.PackLevelReward());
}
std::string CoinMachines() {
  return fmt::to_string(fmt::join(CoinFrenzyAbService::Instance().ActivatedProgressOfferKeys(), ","));
}
std::string PackCoins() {
  auto& inventory = InventoryService::Instance();
  inventory.SetItemAmount(InventoryType::LastSeenPackId, inventory.GetItemAmount(InventoryType::LastSeenPackId) + 1);
  return Text(PackLevelAbService::Instance().Initialized(), PackLevelAbService::Instance().GetPackLevelCoinAmount());
}
std::string Lessons() {
  auto& service = FtueTutorialEarlyAbService::Instance();
  return Text(int(service.IsTutorial1Step1Enabled()), int(service.IsTutorial1Step2Enabled()),
              int(service.IsTutorial2Enabled()), int(service.IsTutorial4Enabled()));
}
std::string FreeOffers() {
  return Text(CoinFreeEgoEarlyAbService::Instance().DoesFreeEgoEnabled(), InventoryService::Instance().Coins());
}
std::string DailyBonus() {
  auto& service = DailyBonusAbService::Instance();
  return Text(service.IsDailyBonusEnabled(), service.IsDailyBonusNotificationEnabled());
}
std::string Bundle() {
  return Text(BeginnerBundleOnOffAbService::Instance().IsBeginnerBundleEnabled());
}
std::string Reminders() {
  return Text(LocalNotificationAbService::Instance().AreLocalNotificationsEnabled());
}
std::string TimeText() {
  return Text(TimerFloatingTextAbService::Instance().IsTimerFloatingTextActive());
}
std::string LevelFolder() {
  return "Levels" + ClientLevelAbService::Instance().GetLevelDataPathPostfix();
}
std::string SuperBall() {
  const auto& data = SuperBallAbService::Instance().SuperBallData();
  return Text(data.IsAvailable, data.UnlockLevel, data.MatchCount, data.SuperPowerRocket);
}
std::string LevelTable() {
  return LevelTableAbService::Instance().GetLevelTableData();
}
std::string RescueLevels() {
  const auto& data = RescueLevelAbService::Instance().Data();
  return data ? data->Text().value_or("") : "the usual ones";
}

struct Case {
  const char* Type;
  std::string Text;
  std::string (*Values)();
  std::string Expected;
  const char* Error = "";  // a part of the one that is logged
};
const Case Cases[] = {
    {"hint_v2", R"({"hint_cooldowns": [1, 2], "hint_duration": 0.5, "cycle_cooldowns": [3], "is_smart": false})", Hints,
     "1,2 0.5 3 false"},
    {"hint_v2", R"({"hint_duration": 0.5, "is_smart": true})", Hints, "5,6,7 0.5 4 true"},
    {"hint_v2", "control", Hints, "5,6,7 0.85 4 true"},
    {"hint_v2", "off", Hints, "5,6,7 0.85 4 true", "it is no JSON"},
    {"gameplay-speed", R"({"item_match": 1.5, "move_to_holder": -2})", Speeds, "1 1.5 0"},
    {"gameplay-speed", "[", Speeds, "1 1 0", "it is no JSON"},
    {"main-screen-flow-timescale", R"({"base-timescale": 1.5, "fast-timescale": 3})", HomeSpeeds, "1.5 3"},
    {"main-screen-flow-timescale", R"({"base-timescale": 2, "fast-timescale": 1.5})", HomeSpeeds, "1.35 1.875",
     "Base speed is smaller"},
    {"main-screen-flow-timescale", R"({"base-timescale": 0.9, "fast-timescale": 1.2})", HomeSpeeds, "1.35 1.875",
     "smaller than 1"},
    {"lightning-target-logic", "3,1", Targets, "3,1"},
    {"lightning-target-logic", "3,1,x", Targets, "3,1,0", "Data: 3,1,x"},
    {"lightning-target-logic", "", Targets, "1,2,3,4", "Data: "},
    {"lightning-target-logic", "7", Targets, "1,2,3,4"},
    {"star-gain-threshold", "control", HardStars, "0 0.06 0.12"},
    {"ego-zo", R"({"costs": [10, 20], "time-space-interaction": false, "space-ego-time-offer": 0})", OfferCosts,
     "10,20 false"},
    {"ego-zo", R"({"costs": [50, 0], "time-space-interaction": false, "space-ego-time-offer": 0})", OfferCosts,
     "100,200,300 true", "smaller than zero"},
    {"ego-zo", R"({"costs": [50]})", OfferCosts, "100,200,300 true", "'time-space-interaction' field cannot find"},
    {"ego-time", R"({"time_ego": [30, 45], "space_ego": [5], "fail_scope": {"time_fail": 1, "space_fail": 1}})",
     OfferTimes, "30 45 5"},
    {"ego-time", R"({"time_ego": [], "space_ego": [], "fail_scope": {"time_fail": 1}})", OfferTimes, "60 120 0"},
    {"ego-time", R"({"time_ego": [30, 45], "space_ego": [5]})", OfferTimes, "30 30 5", "All fail scopes are disabled"},
    {"ego-time", R"({"time_ego": [30, 0], "space_ego": [5], "fail_scope": {"time_fail": 1}})", OfferTimes, "60 120 0",
     "sells no time"},
    {"ego-time", "off", OfferTimes, "60 120 0"},
    {"level-difficulty-reward", R"({"superHardLevelCoinReward": 25, "packLevelCoinReward": 80, "firstTry": "on"})",
     LevelCoins, "25 0 80"},
    {"level-difficulty-reward", "control", LevelCoins, "0 0 50"},
    {"pack-level-coin-ab", R"({"packLevelCoinReward": 80})", PackCoins, "true 80"},
    {"early-ab-ftue", "0,1,0,1", Lessons, "0 1 0 1"},
    {"early-ab-ftue", "1,0,1", Lessons, "1 1 1 1"},
    {"early-ab-coin-free-ego", "500,off", FreeOffers, "false 500"},
    {"early-ab-coin-free-ego", "-5,off", FreeOffers, "false 0", "Invalid starting coins value: -5"},
    {"daily-bonus-on-off", "off", DailyBonus, "false false"},
    {"daily-bonus-on-off", "control", DailyBonus, "true true"},
    {"beginner-bundle-on-off", "", Bundle, "true"},
    {"beginner-bundle-on-off", "not-available", Bundle, "false"},
    {"coin-frenzy", "spring,toys", CoinMachines, "spring,toys"},
    {"coin-frenzy", "control", CoinMachines, ""},
    {"local-notification", "off", Reminders, "false"},
    {"local-notification", "not-available", Reminders, "true"},
    {"timer-floating-text", "1", TimeText, "true"},
    {"timer-floating-text", "0", TimeText, "false"},
    {"client-level", "TEST", LevelFolder, "LevelsA"},
    {"client-level", "other", LevelFolder, "Levels", "Undefined client level AB key received! Key: other"},
    {"super-ball",
     R"({"is_available": true, "unlock_level": 20, "match_count": 3, "time_reductions": 35, "super_power_rocket": 5})",
     SuperBall, "true 20 3 5"},
    {"super-ball", R"({"is_available": true, "match_count": 0, "super_power_rocket": 5})", SuperBall, "false 0 0 5",
     "Can't parse super ball data"},
    {"super-ball", R"({"is_available": false})", SuperBall, "false 0 0 0"},
    {"super-ball", "off", SuperBall, "true 100 5 4"},
    {"level-table", "level,data\n9300,3", LevelTable, "level,data\n9300,3"},
    {"level-table", "control", LevelTable, ""},
    {"rescue-level", R"({"levels": []})", RescueLevels, R"({"levels": []})"},
    {"rescue-level", "[", RescueLevels, "the usual ones", "it is no JSON"}};

TEST(AbTestTypesTest, EachKindOfTestChangesWhatItIsAboutAndLeavesNothingBehind) {
  ServiceWorld world;
  UserPropertiesDao::Instance().NonBoughtTimeEgoCountBeforeLevelWin.Set(2);
  UserPropertiesDao::Instance().NonBoughtSpaceEgoCountBeforeLevelWin.Set(3);
  for (const Case& each : Cases) {
    SCOPED_TRACE(fmt::format("{} {}", each.Type, each.Text));
    InventoryService::Instance().SetItemAmount(InventoryType::Coin, 0);
    const std::string builtIn = each.Values();
    if (*each.Error) world.ExpectError(each.Error);
    ReceiveTests({Assign(1, each.Type, each.Text)});
    EXPECT_EQ(each.Values(), each.Expected);
    ReceiveTests({});
    if (each.Values != FreeOffers) EXPECT_EQ(each.Values(), builtIn);  // coins that were given stay
  }
}

// How much easier the levels get depends on the price.
TEST(AbTestTypesTest, APurchaseMakesTheNextLevelsEasier) {
  ServiceWorld world;
  InventoryService::Instance().SetCurrentLevel(40);
  ReceiveTests({Assign(1, "post-purchase-modification", R"({"data": [
      {"minimum_purchase_amount": 2, "maximum_purchase_amount": 5, "extra_durations_ratio": [0.1]},
      {"minimum_purchase_amount": 6, "maximum_purchase_amount": 20, "extra_level_durations": [30, 20],
       "extra_durations_ratio": [0.2], "decrease_item_ratio": [0.3, 0.4]},
      {"minimum_purchase_amount": 30, "maximum_purchase_amount": 50, "decrease_item_ratio": [0.5]}]})")});
  const auto change = [](float price) {
    auto& levels = LevelModificationDao::Instance();
    for (const auto& level : levels.GetAllEntries()) levels.DeleteEntity(level);
    PostPurchaseModificationAbService::Instance().OnSuccessFullPurchase(price);
    std::string text;
    for (const auto& level : levels.GetAllEntries())
      text += fmt::format("{}: {} {:.1f} {:.1f}; ", level->Id, level->ExtraTimeInSeconds, level->ExtraDurationRatio,
                          level->DecreaseItemRatio);
    return text;
  };
  EXPECT_EQ(change(1), "") << "too little";
  EXPECT_EQ(change(5), "40: 0 0.1 0.0; ");
  EXPECT_EQ(change(5.5f), "40: 0 0.1 0.0; ") << "between two prices";
  EXPECT_EQ(change(9.99f), "40: 30 0.2 0.3; 41: 20 0.0 0.4; ");
  EXPECT_EQ(change(99), "") << "one ratio without the other means neither";
  UserPropertiesDao::Instance().TryCount.Set(1);
  EXPECT_EQ(change(5), "41: 0 0.1 0.0; ") << "the player knows the present level already";
}
}  // namespace
}  // namespace game
