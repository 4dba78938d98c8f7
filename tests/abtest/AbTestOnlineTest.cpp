// A/B tests as they reach a player: the whole game, with and without its server.
#include <AbAndSegment/getAbAndSegmentRelatedDataMessage.pb.h>
#include <AbAndSegment/getAbAndSegmentRelatedDataResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "abtest/SegmentationService.h"
#include "abtest/services/CoinFreeEgoEarlyAbService.h"
#include "abtest/services/EgoAbService.h"
#include "abtest/services/FtueTutorialEarlyAbService.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "gameplay/dialogs/EgoTimeDialog.h"
#include "gameplay/hints/HintItem.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/timer/GameTimerService.h"
#include "player/InventoryService.h"
#include "tests/abtest/AbTests.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/LiveServer.h"

namespace game {
namespace {
void WaitForTests(HeadlessGame& game) {
  game.RunUntil([] { return AbTestService::Instance().HasConsumedAbTests(); });
}

TEST(AbTestOnline, TheServerChoosesTestsAndSegmentsWhileTheGameRuns) {
  GameServer server;
  pb::GetAbAndSegmentRelatedDataResponseMessage answer;
  answer.set_isabtestsandsegmentationsfetched(true);
  *answer.add_abtests() =
      Assign(7, "ego-zo", R"({"costs": [10], "time-space-interaction": true, "space-ego-time-offer": 0})");
  answer.add_segments()->set_name("payers");
  server.Reply(pb::GET_AB_AND_SEGMENT_RELATED_DATA_MSG, answer);
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  WaitForTests(game);
  EXPECT_EQ(EgoAbService::Instance().EgoCosts(), std::vector{10});
  EXPECT_TRUE(SegmentationService::Instance().DoesSegmentationExist("payers"));
  game.Run(2);  // the request from the start of the game waits for the login
  const auto asked = server.Said<pb::GetAbAndSegmentRelatedDataMessage>(pb::GET_AB_AND_SEGMENT_RELATED_DATA_MSG);
  EXPECT_EQ(asked.availableeventtypes_size(), 12);
  EXPECT_EQ(asked.userid(), GameServer::FirstPlayer);
}

TEST(AbTestOnline, AWonLevelGivesTheCoinsOfItsTest) {
  LevelGame game({.Level = 12}, {.Goals = {{'a', 3}}, .Others = {}});
  ReceiveTests({Assign(7, "level-difficulty-reward", R"({"normalLevelCoinReward": 25})")});
  const int coins = InventoryService::Instance().Coins();
  game.TapAll("aaa");
  game.RunUntil([] { return InventoryService::Instance().CurrentLevel() == 13; });
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 25);
}

// What the player notices in a level. Times are in seconds.
struct Felt {
  double UntilHint = 0, UntilMatched = 0;
  std::string OfferedTime, Price;
};
Felt FeelLevel(HeadlessGame& game) {
  LevelGame::Load({.Goals = {{'a', 3}}, .Others = {{'b', 3}, {'c', 3}}});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  const auto wait = [&](auto condition) {
    const double start = Clock::Instance().GameTime();
    game.RunUntil(condition, 20);
    return Clock::Instance().GameTime() - start;
  };
  const auto tap = [&](char letter) { game.Tap(LevelGame::FindInSight(letter)->Object().Position()); };
  Felt felt;
  tap('b');
  felt.UntilHint = wait([&] {
    const auto hints = game.Root().GetAllInTree<HintItem>();
    return std::ranges::any_of(
        hints, [](const auto* hint) { return hint->Object().template GetInTree<MatchItemModel>(false); });
  });
  tap('b');
  tap('b');
  felt.UntilMatched = wait([] { return LevelGame::Tray().empty(); });
  GameTimerService::Instance().OverrideTimerData(100, 0.5f);
  game.RunUntil([&] { return game.TopDialog<EgoTimeDialog>(); }, 5);
  felt.OfferedTime = game.TextInDialog("Content/Offer/Single/Time");
  felt.Price = game.TextInDialog("Content/Buy/Cost");
  return felt;
}

// Takes the A/B tests of ./play --live.
TEST(AbTestOnline, TheServerChangesHintsSpeedsAndTheTimeForSale) {
  constexpr int level = 31;
  const Felt builtIn = [] {
    HeadlessGame game({.Level = level});
    return FeelLevel(game);
  }();
  LiveServer server;
  HeadlessGame game({.Level = level, .Files = server.Settings()});
  WaitForTests(game);
  const Felt tested = FeelLevel(game);
  EXPECT_NEAR(builtIn.UntilHint, 5, 0.3);
  EXPECT_NEAR(tested.UntilHint, 2, 0.3);
  EXPECT_LT(tested.UntilMatched, builtIn.UntilMatched * 0.7);
  EXPECT_THAT(builtIn.OfferedTime, testing::HasSubstr(">60<"));
  EXPECT_THAT(tested.OfferedTime, testing::HasSubstr(">30<"));
  EXPECT_THAT(builtIn.Price, testing::HasSubstr(" 100"));
  EXPECT_THAT(tested.Price, testing::HasSubstr(" 10"));
}

TEST(AbTestOnline, EarlyTestsBeginWithTheFirstLevelAndOutliveTheFirstList) {
  GameServer server;
  server.ShowPage("/app/early-ab", {.Body = R"([
      {"ab_key": "EARLY-AB-coin-free-ego", "ab_id": 5, "variant_id": 6, "variant_data": "500,off"},
      {"ab_key": "of tomorrow", "ab_id": 6, "variant_id": 6, "variant_data": ""}])"});
  pb::GetAbAndSegmentRelatedDataResponseMessage noTests;
  noTests.set_isabtestsandsegmentationsfetched(true);
  server.Reply(pb::GET_AB_AND_SEGMENT_RELATED_DATA_MSG, noTests);
  HeadlessGame game({.Files = server.Settings()});
  EXPECT_EQ(InventoryService::Instance().Coins(), 500);
  WaitForTests(game);
  EXPECT_FALSE(CoinFreeEgoEarlyAbService::Instance().DoesFreeEgoEnabled());
}

// Analytics hears twice of the test of rescue levels: when it begins, and when the server knows the player.
TEST(AbTestOnline, TheServerHearsWhoHasJoinedAnEarlyTest) {
  GameServer server;
  server.ShowPage("/app/early-ab", {.Body = R"([
      {"ab_key": "early-ab-ftue", "ab_id": 5, "variant_id": 51, "variant_data": "control"},
      {"ab_key": "early-ab-rescue-level", "ab_id": 6, "variant_id": 61, "variant_data": "control"}])"});
  std::vector<std::string> joins;
  HttpServer counter([&](const std::string& request) {
    joins.push_back(request.substr(0, request.find(" HTTP")));
    return "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
  });
  counter.Start();
  HeadlessGame game(
      {.Files = server.Settings(
           {{"Settings/AbTests.json", fmt::format(R"({{"Address": "{}", "ApiKey": "0123"}})", counter.Url)}})});
  game.RunUntil([&] { return joins.size() == 2; });
  std::vector<std::string> told;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
    if (event.Name == "ABTestEnter") told.push_back(*event.Text1 + " " + *event.Text2);
  EXPECT_THAT(told, testing::ElementsAre("5 51", "6 61", "6 61"));
  EXPECT_EQ(joins[0],
            "GET /api/v1?method=ab.setvariantofuser&params=%7B%22api_key%22%3A%220123%22%2C%22uid%22%3A1001%2C"
            "%22abtest_id%22%3A%225%22%2C%22variant_id%22%3A%2251%22%7D");
}

TEST(AbTestOnline, WithoutAServerTheGameDrawsTheEarlyTestsItself) {
  HeadlessGame game({.Files = {{"Datasets/FallbackEarlyAbData_Prod.json", R"([
      {"ab_key": "early-ab-ftue", "variants": [
        {"weight": 0, "variant": {"ab_id": 1, "variant_id": 1, "variant_data": "control"}},
        {"weight": 3, "variant": {"ab_id": 1, "variant_id": 2, "variant_data": "0,1,1,1"}}]}])"}}});
  EXPECT_FALSE(FtueTutorialEarlyAbService::Instance().IsTutorial1Step1Enabled());
  EXPECT_TRUE(FtueTutorialEarlyAbService::Instance().IsTutorial1Step2Enabled());
}
}  // namespace
}  // namespace game
