/*
 * Drives the marathon event from incoming event data to paid prizes and checks each stage of that
 * path. Event() writes the JSON, LiveEvent delivers it, and Win() plays one level with a given
 * number of keys, after which steps, progress and coins can be read from the services. The first
 * test needs only a ServiceWorld, while the others run a headless game because they depend on
 * frames, scenes or answers of a GameServer. Where the home screen has to present a prize, the
 * level is won inside OnScopeCreated, so the prize is already pending when the scene opens.
 */
#include "events/marathon/MarathonEventService.h"

#include <gmock/gmock.h>
#include <marathonInfoResponseMessage.pb.h>

#include "collection/packs/CardRewardView.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "gameplay/hud/GameplayEventItemCounter.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/EventItem.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "player/DelayedRewardService.h"
#include "player/LevelWonClaimSortService.h"
#include "player/UserService.h"
#include "tests/collection/CollectionGame.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
// Step n pays 10 * n coins, so targets {10, 20} give 10 coins for the first step and 20 for the
// second. The keys text goes between the brackets as it is and has to be JSON objects or nothing.
std::string Event(const std::vector<int>& targets, const std::string& keys = "") {
  std::string steps;
  // Steps are numbered from 1 in the data, while CurrentStep() counts finished steps from 0.
  for (size_t i = 0; i < targets.size(); ++i)
    steps += fmt::format(R"({}{{"step": {}, "target": {}, "reward": {{"reward_type": 2, "amount": {}}}}})",
                         i ? ", " : "", i + 1, targets[i], 10 * (i + 1));
  return fmt::format(R"({{"marathon_type": 2, "steps": [{}], "keys": [{}]}})", steps, keys);
}

// Keys are collected between start and win, as in a real level. Win(0) is a level that was won
// without any key.
void Win(int keys) {
  UserService::Instance().OnLevelStart();
  for (int i = 0; i < keys; ++i) MarathonEventService::Instance().IncreaseCollectCount();
  UserService::Instance().OnLevelWon(3, 0);
}

TEST(MarathonEventService, KeysOfAWonLevelLeadFromStepToStep) {
  // Keys beyond a target carry over. In the third case 7 + 8 = 15 keys fill the 10 of the first
  // step and leave 5. In the last one 9 + 21 = 30 keys fill 10, 5 and 5 in one go, pay 10 + 20 +
  // 30 = 60 coins, and 10 keys remain although no step is left.
  const struct {
    std::vector<int> Targets;
    int Before, Keys;
    int Step, Progress, Coins;
  } cases[] = {{{10, 20}, 0, 3, 0, 3, 0},
               {{10, 20}, 7, 3, 1, 0, 10},
               {{10, 20}, 7, 8, 1, 5, 10},
               {{10, 5, 5}, 9, 21, 3, 10, 60}};
  for (const auto& [targets, before, keys, step, progress, coins] : cases) {
    ServiceWorld world;
    auto& event = MarathonEventService::Instance();
    event.Initialize();
    LevelWonClaimSortService::Instance().Initialize();
    InventoryService::Instance().SetCurrentLevel(15);
    // Taken before the event arrives, so that only what the marathon pays is compared.
    const int owned = InventoryService::Instance().Coins();
    LiveEvent{.Type = EventType::Marathon, .Data = Event(targets)}.Arrive();
    Win(before);
    Win(keys);
    EXPECT_EQ(event.CurrentStep(), step);
    EXPECT_EQ(event.CurrentProgress(), progress);
    EXPECT_EQ(InventoryService::Instance().Coins(), owned + coins);
    // The coins are in the inventory at once. The same amount is also noted as delayed, because
    // the counters at home have yet to show it.
    EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), coins);
    EXPECT_EQ(event.IsPlaying(), true) << "until the home screen has shown the end";
    // Stands in for the home screen that has shown the progress. Only after this may an event with
    // all its steps done stop playing.
    event.ResetProgressCache();
    EXPECT_EQ(event.IsPlaying(), step < int(targets.size()));
  }
}

TEST(MarathonEventService, AServerThatKnowsLessTakesNothingBack) {
  GameServer server;
  // Sets what the server says from now on about event 41, which is the id of a LiveEvent that
  // names none.
  const auto know = [&](int step, int progress) {
    pb::MarathonInfoResponseMessage answer;
    answer.mutable_info()->set_eventid(41);
    answer.mutable_info()->set_step(step);
    answer.mutable_info()->set_progress(progress);
    server.Reply(pb::MARATHON_INFO_MSG, answer);
  };
  know(0, 2);
  HeadlessGame game({.Level = 15, .Files = server.Settings()});
  auto& event = MarathonEventService::Instance();
  LiveEvent{.Type = EventType::Marathon, .Data = Event({10, 20})}.Arrive();
  game.Run(1);
  EXPECT_EQ(event.CurrentProgress(), 2) << "from another device";
  // 2 + 9 = 11 keys finish the first step and leave 1. The server still answers with step 0 and
  // progress 2, and this older state must not replace the newer one.
  Win(9);
  event.OnFullSync();
  game.Run(1);
  EXPECT_EQ(event.CurrentStep(), 1) << "or its reward could be won again";
  EXPECT_EQ(event.CurrentProgress(), 1);
  // The step is the same but the progress is higher, so this time the server's state is taken
  // over.
  know(1, 7);
  event.OnFullSync();
  game.Run(1);
  EXPECT_EQ(event.CurrentProgress(), 7);

  // Another phone's inventory takes the place of this one's, and of the prize that it has won without a network. The
  // game asks how far the player is now until it gets an answer.
  Win(30);
  game.Run(1);
  know(1, 0);
  // Two info requests fail before one is answered, so the game stays uncertain about the player's
  // step for a while.
  server.Next({.Status = 0}, 2, pb::MARATHON_INFO_MSG);
  server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_coins(5); });
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
  game.Run(3);
  const int coins = InventoryService::Instance().Coins();
  // 30 keys would be enough for the 20 of the second step, yet no coins may come while the real
  // step is unknown.
  Win(30);
  EXPECT_EQ(InventoryService::Instance().Coins(), coins) << "until then it would be paid twice";
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene});
  game.Run(3);
  EXPECT_EQ(event.CurrentStep(), 1) << "so it can be won again";

  // This answer carries no info at all, which must not be read as the end of the event.
  server.Reply(pb::MARATHON_INFO_MSG, pb::MarathonInfoResponseMessage());
  server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_coins(6); });
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
  game.Run(3);
  EXPECT_TRUE(event.IsPlaying()) << "although the server has forgotten it";
}

TEST(MarathonEventService, KeysCountInALevelThatBeganBeforeTheServerRefused) {
  GameServer server;
  HeadlessGame game({.Level = 15, .Files = server.Settings()});
  auto& event = MarathonEventService::Instance();
  LiveEvent{.Type = EventType::Marathon, .Data = Event({10})}.Arrive();
  UserService::Instance().OnLevelStart();
  // The level has begun while the event was not ready, so it has no multiplier yet. The key
  // collected after the next frames must still count as one.
  EXPECT_EQ(event.LastLevel().Multiplier, 0) << "still waits";
  game.Run(1);
  event.IncreaseCollectCount();
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(event.CurrentProgress(), 1);
}

TEST(MarathonEventService, CountersDoNotWaitForRewardsOfAnEventThatHasEnded) {
  HeadlessGame game({.Level = 15});
  LiveEvent{.Type = EventType::Marathon, .Data = Event({3, 20})}.Arrive();
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] {
    Win(3);
    // The same event arrives again with its time already over, after the win but before the scene
    // has opened.
    LiveEvent{.Type = EventType::Marathon, .Data = Event({3, 20}), .SecondsLeft = -1}.Arrive();
  }});
  game.RunUntilSceneIsOpen();
  EXPECT_FALSE(MarathonEventService::Instance().IsPlaying());
  game.Run(5);
  // The 10 coins of the first step were noted as delayed. With no event tile to send them off,
  // that note has to be cleared or the counter would lag behind the inventory.
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), 0);
}

// Nothing flies into the event's tile any more, so its card packs are opened without it.
TEST(MarathonEventService, ACardPackOfAnEventThatHasEndedIsShown) {
  CollectionGame game;
  LiveEvent event{.Type = EventType::Marathon, .Data = R"({"marathon_type": 2, "steps": [
      {"step": 1, "target": 3, "reward": {"reward_type": 2003, "amount": 1}}]})"};
  event.Arrive();
  // The lambda holds the event by reference, so the variable has to live until the scene has been
  // created.
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = {&game.Root(), [&event] {
    Win(3);
    event.SecondsLeft = -1;
    event.Arrive();
  }}});
  game.RunUntilSceneIsOpen();
  game.RunUntil([&] { return !game.Root().GetAllInTree<CardRewardView>().empty(); }, 15);
}

TEST(MarathonEventService, AnotherEventThatComesWhileTheBarFillsWaitsForItsEnd) {
  HeadlessGame game({.Level = 15});
  LiveEvent{.Type = EventType::Marathon, .Data = Event({3, 4, 20})}.Arrive();
  // 9 keys fill the 3 and the 4 and leave 2, which gives the bar several stages to run through.
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] { Win(9); }});
  game.RunUntilSceneIsOpen();
  const auto& tile = *MenuDisplayService::Instance().FindDisplay(DisplayType::KeyChallenge);
  const auto& text = *tile.Object().GetInTree<TypesetterTemplate>();
  game.RunUntil([&] { return text.Text() == "0/4"; }, 10);
  // Arrives in the middle of the animation, with another id, so it is a new event and not an
  // update.
  LiveEvent{.Type = EventType::Marathon, .Data = Event({50}), .Id = 42, .SecondsLeft = 9000}.Arrive();
  // The old event plays on: "1/20" is passed on the way to its final 2 keys. Only then may "0/50"
  // of the new one appear.
  game.RunUntil([&] { return text.Text() == "1/20"; }, 10);
  game.RunUntil([&] { return text.Text() == "0/50"; }, 10);
  game.Run(2);
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), 0) << "all has arrived";
}

TEST(MarathonEventService, KeysLieInLevelsAndFlyToTheirCounter) {
  HeadlessGame game({.Level = 15});
  LiveEvent{.Type = EventType::Marathon, .Data = Event({4}, R"({"amount": 2, "weight": 1})")}.Arrive();
  LevelGame::Load({.Goals = {{'a', 3}}, .Others = {}});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  auto keys = GameplayBoardService::Instance().GetAllItems();
  // Keeps the event's keys alone, which have item type 10002. The data asks for 2 of them.
  std::erase_if(keys, [](const BaseItem* item) { return item->ItemType() != 10002; });
  ASSERT_EQ(keys.size(), 2u) << "red ones";
  const auto& counter = *GameplayUIService::Instance().TopPanel().CounterOf(*EventItem::Find(10002));
  game.Tap(keys[0]->Object().Position());
  // The service counts the key at the tap, but the counter on the panel waits until the key has
  // flown there.
  EXPECT_EQ(MarathonEventService::Instance().CurrentGainedProgress(), 1);
  EXPECT_EQ(counter.GetCurrentGainedProgress(), 0);
  game.Run(3);
  EXPECT_EQ(counter.GetCurrentGainedProgress(), 1);
  EXPECT_TRUE(counter.Object().IsActive());
}

TEST(MarathonEventService, TheBadgeOfDoubleKeysComesWhenTheRewardHitsThePlayButton) {
  HeadlessGame game({.Level = 15});
  // The second step keeps the event running after the first is won, so the badge has keys left to
  // double.
  LiveEvent{.Type = EventType::Marathon, .Data = R"({"marathon_type": 2, "steps": [
      {"step": 1, "target": 3, "reward": {"reward_type": 1001, "amount": 900}},
      {"step": 2, "target": 9, "reward": {"reward_type": 2, "amount": 10}}]})"}
      .Arrive();
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] { Win(3); }});
  game.RunUntilSceneIsOpen();
  SceneObject& button = MainSceneUI::Instance().HomePage().MatchPlayButton().Object();
  const SceneObject& badge = *button.Find("DoubleKeys/Badge");
  // The prize is already won, but it has not reached the button yet.
  EXPECT_FALSE(badge.IsActive());
  game.RunUntil([&] { return badge.IsActive(); }, 10);
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::DoubleKey), 0);
}
}  // namespace
}  // namespace game
