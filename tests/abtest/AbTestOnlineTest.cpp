// Tests as they reach a player: the whole game, with and without its server.
#include <AbAndSegment/getAbAndSegmentRelatedDataMessage.pb.h>
#include <AbAndSegment/getAbAndSegmentRelatedDataResponseMessage.pb.h>
#include <gtest/gtest.h>

#include "abtest/SegmentationService.h"
#include "abtest/services/CoinFreeEgoEarlyAbService.h"
#include "abtest/services/EgoAbService.h"
#include "abtest/services/FtueTutorialEarlyAbService.h"
#include "player/InventoryService.h"
#include "tests/abtest/AbTests.h"
#include "tests/gameplay/LevelGame.h"
#include "tools/live/GameServer.h"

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
  const auto asked = server.Said<pb::GetAbAndSegmentRelatedDataMessage>(pb::GET_AB_AND_SEGMENT_RELATED_DATA_MSG);
  EXPECT_EQ(asked.availableeventtypes_size(), 12);
}

TEST(AbTestOnline, AWonLevelGivesTheCoinsOfItsTest) {
  LevelGame game({.Level = 12}, {.Goals = {{'a', 3}}, .Others = {}});
  ReceiveTests({Assign(7, "level-difficulty-reward", R"({"normalLevelCoinReward": 25})")});
  const int coins = InventoryService::Instance().Coins();
  game.TapAll("aaa");
  game.RunUntil([] { return InventoryService::Instance().CurrentLevel() == 13; });
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 25);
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
