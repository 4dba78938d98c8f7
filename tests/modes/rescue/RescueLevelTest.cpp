// A rescue level from its first picture to the next scene, played with a finger.
#include <RescueLevel/RescueLevelData.pb.h>
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/scopes/Scenes.h"
#include "levels/data/ItemTypeService.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/home/RescueLevelLostDialog.h"
#include "modes/rescue/home/RescueLevelWonDialog.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/pile/RescueItemSpawnerService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueGameTimerService.h"
#include "modes/rescue/play/RescueGameplayTutorial.h"
#include "modes/rescue/play/RescueHintService.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "modes/rescue/play/RescuePauseDialog.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "modes/rescue/scenery/RescueDanger.h"
#include "modes/rescue/scenery/RescueGameplayAnimatedObjectsService.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LongRuns.h"

namespace game {
namespace {
class ARescueLevel : public testing::Test, protected HeadlessGame {
 protected:
  using HeadlessGame::Run;
  ARescueLevel() : HeadlessGame({.Level = 12}) {
    InventoryService::Instance().SetItemAmount(InventoryType::HasSeenRescueTutorialLevel, 1);
    EXPECT_TRUE(RescueLevelDataService::Instance().TryLoadRescueLevel("RescueLevel_Tutorial"));
    Scenes::Instance().OpenRescueGameplayScene();
    RunUntilSceneIsOpen();
    Run(1);
  }
  static RescueGameState State() { return RescueGameManager::Instance().State(); }
  // Where everything lies, in tenths of a unit.
  static std::vector<std::pair<int, int>> Pile() {
    std::vector<std::pair<int, int>> places;
    for (const auto* item : RescueGameplayAreaService::Instance().GetMatchItems()) {
      const Vec3 at = item->Object().Position();
      places.emplace_back(int(at.x * 10), int(at.y * 10));
    }
    return places;
  }
  void WaitForEnd() {
    const float left = RescueGameTimerService::Instance().GetRemainingTime();
    Run(left - 1);
    RunUntil([] { return State() == RescueGameState::Lost; });
  }
};

TEST_F(ARescueLevel, IsWonByWhoTapsWhatHeSeesAndLeadsHome) {
  RescuePlayer player;
  const auto hasEnded = [&] {
    player.Step();
    return State() != RescueGameState::Playing;
  };
  RunUntil(hasEnded, 120);
  ASSERT_EQ(State(), RescueGameState::Winning);
  EXPECT_GT(RescueGameTimerService::Instance().GetRemainingTimeRatio(), 0.1);
  EXPECT_LT(RescueGameTimerService::Instance().GetRemainingTimeRatio(), 0.5) << "it would bore him";
  RunUntil([] { return TopDialog<RescueLevelWonDialog>() != nullptr; });
  RunUntil([] { return Scenes::Instance().SceneChangeInProgress(); });
  RunUntilSceneIsOpen();
  EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 12);
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::LastCompletedRescueLevel), 12);
}

TEST_F(ARescueLevel, IsLostByWaitingAndTriedAgainWithTheSamePile) {
  RescueGameplayPhysicsService::Instance().LockPhysics(true);
  WaitForEnd();
  Run(1);
  EXPECT_EQ(TextInDialog("Content/Title/Text"), "Time's up!");
  const auto scopes = game::ScopeManager::Instance().GetScopeId(ServiceScopeType::RescueLevelSessionScope);
  TapInDialog("Content/TryAgain");
  Run(0.1);
  EXPECT_NE(game::ScopeManager::Instance().GetScopeId(ServiceScopeType::RescueLevelSessionScope), scopes);
  EXPECT_EQ(State(), RescueGameState::Playing);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_GT(RescueGameTimerService::Instance().GetRemainingTimeRatio(), 0.99);
  EXPECT_EQ(RescueGameplayAreaService::Instance().GetMatchItems().size(), Pile().size());
  EXPECT_THAT(Sounds(), testing::Contains(testing::HasSubstr("rescue_gameplay"))) << "the music is back";

  RescuePlayer player;
  RunUntil([&] {
    player.Step();
    return RescueGameplayAreaService::Instance().GetMatchItems().size() < Pile().size() ||
           RescueMatchService::Instance().SelectedItemCount() == 2;
  });
}

TEST_F(ARescueLevel, IsPausedAndLeftForNothing) {
  PressBack();
  Run(1);
  ASSERT_TRUE(TopDialog<RescuePauseDialog>());
  const float left = RescueGameTimerService::Instance().GetRemainingTime();
  Run(3);
  EXPECT_EQ(RescueGameTimerService::Instance().GetRemainingTime(), left);
  const auto lives = InventoryService::Instance().GetItemAmount(InventoryType::Life);
  TapInDialog("Content/Home");
  Run(1);
  ASSERT_TRUE(TopDialog<RescueLevelLostDialog>());
  EXPECT_EQ(TextInDialog("Content/Title/Text"), "Help Teddy!") << "there was time left";
  EXPECT_EQ(State(), RescueGameState::Lost);
  RescueGameManager::Instance().Quit();  // nothing ends twice
  EXPECT_EQ(DialogService::Instance().DialogCount(), 1);
  TapInDialog("Content/Skip");
  RunUntilSceneIsOpen();
  EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Life), lives);
  EXPECT_EQ(Physics2D::Instance().Rules().Gravity, Rules2D().Gravity) << "other boards fall as they did";
}

TEST_F(ARescueLevel, TakesOneKindAtATimeAndForgetsItBesideThePile) {
  const auto items = RescueGameplayAreaService::Instance().GetMatchItems();
  const auto& matches = RescueMatchService::Instance();
  const auto tap = [&](const RescueLevelMatchItem& item) {
    Tap(item.Object().Position());
    Run(0.1);
  };
  const auto* first = items.front();
  const auto* other = items.back();
  ASSERT_NE(first->ItemId(), other->ItemId());
  tap(*first);
  EXPECT_TRUE(first->IsHighlighted());
  tap(*first);
  EXPECT_EQ(matches.SelectedItemCount(), 1) << "a second tap changes nothing";
  tap(*other);
  EXPECT_FALSE(first->IsHighlighted());
  EXPECT_EQ(matches.CurrentMatchItemType(), other->ItemId());
  Tap(Vec3(0, 6.5f, 0));
  Run(0.1);
  EXPECT_EQ(matches.SelectedItemCount(), 0);
}

TEST_F(ARescueLevel, LetsThatBeTakenWhichLooksOutOfItsBox) {
  const auto items = RescueGameplayAreaService::Instance().GetMatchItems();
  const auto isInSight = [](const auto* item) {
    const auto seen = RescueHintService::GetItemsOnScreen();
    return std::ranges::find(seen, item) != seen.end();
  };
  RescueGameplayPhysicsService::Instance().LockPhysics(true);
  items[0]->BeginThrow(40);
  EXPECT_TRUE(isInSight(items[0]));
  Tap(items[0]->Object().Position());
  Run(0.1);
  EXPECT_TRUE(RescueMatchService::Instance().IsItemSelected(*items[0]));
  items[0]->Object().SetPosition({4.8f, -0.6f, 0});
  EXPECT_FALSE(isInSight(items[0])) << "the box is before it";
}

TEST(AFirstRescueLevel, TeachesToTapThreeThatAreAlike) {
  HeadlessGame game({.Level = 12});
  ASSERT_TRUE(RescueLevelDataService::Instance().TryLoadRescueLevel("RescueLevel_Tutorial"));
  Scenes::Instance().OpenRescueGameplayScene();
  game.RunUntilSceneIsOpen();
  const auto isOver = [] {
    return InventoryService::Instance().GetItemAmount(InventoryType::HasSeenRescueTutorialLevel) == 1;
  };
  EXPECT_FALSE(isOver()) << "whoever leaves now has seen nothing";
  game.Run(2.5);
  EXPECT_TRUE(isOver());
  const auto taught = RescueGameplayTutorial::SelectTargets();
  ASSERT_EQ(taught.size(), 3u);
  const auto items = RescueGameplayAreaService::Instance().GetMatchItems();
  const float left = RescueGameTimerService::Instance().GetRemainingTime();
  const auto tap = [&](const RescueLevelMatchItem& item) {
    game.Tap(item.Object().Position());
    game.Run(0.2);
  };
  const auto other =
      std::ranges::find_if(items, [&](const auto* item) { return item->ItemId() != taught[0]->ItemId(); });
  tap(**other);
  EXPECT_EQ(RescueMatchService::Instance().SelectedItemCount(), 0) << "only what shines can be chosen";
  for (const auto* ring : taught) tap(*ring);
  EXPECT_EQ(RescueGameplayAreaService::Instance().GetMatchItems().size(), items.size() - 3);
  EXPECT_NEAR(RescueGameTimerService::Instance().GetRemainingTime(), left, 0.1) << "nobody is hurried while he learns";
  game.Run(1);
  EXPECT_LT(RescueGameTimerService::Instance().GetRemainingTime(), left);
  tap(**other);
  EXPECT_EQ(RescueMatchService::Instance().SelectedItemCount(), 1);
}

// All captives, walls and dangers, as they are shipped.
class AShippedRescueLevel : public testing::TestWithParam<int>, protected HeadlessGame {
 protected:
  using HeadlessGame::Run;
  AShippedRescueLevel() : HeadlessGame({.Level = 12}) {
    InventoryService::Instance().SetItemAmount(InventoryType::HasSeenRescueTutorialLevel, 1);
  }
  // 0 is the level's own seed.
  void Open(int seed) {
    const std::string name = fmt::format("RescueLevel_{:04}", GetParam());
    auto level = RescueLevelDataService::GetRescueLevelData(name);
    ASSERT_TRUE(level);
    if (seed > 0) level->set_levelstartseed(seed);
    RescueLevelDataService::Instance().LoadRescueLevel(name, std::move(level));
    Scenes::Instance().OpenRescueGameplayScene();
    RunUntilSceneIsOpen();
  }
  static RescueGameState State() { return RescueGameManager::Instance().State(); }
  void PlayToTheEnd(const std::function<void()>& step) {
    const auto hasEnded = [&] {
      step();
      return State() != RescueGameState::Playing;
    };
    RunUntil(hasEnded, 150);
  }
};
INSTANTIATE_TEST_SUITE_P(, AShippedRescueLevel, testing::Range(1, 10));

TEST_P(AShippedRescueLevel, IsWonByWhoLooksWithSomeTimeLeft) {
  for (int seed = 0; seed < InLongRuns(5, 1); ++seed) {
    if (seed > 0) IgnoreErrors();  // such a pile may have no room for the last set of items
    Open(seed);
    RescuePlayer player;
    PlayToTheEnd([&] { player.Step(); });
    const float left = RescueGameTimerService::Instance().GetRemainingTimeRatio();
    EXPECT_EQ(State(), RescueGameState::Winning) << "seed " << seed;
    EXPECT_GT(left, 0.15) << "seed " << seed;
    if (seed == 0) EXPECT_LT(left, 0.45) << "it would bore him";
  }
}

TEST_P(AShippedRescueLevel, IsLostByWhoOnlyTapsOrWaits) {
  if (InLongRuns(false, GetParam() < 3 || GetParam() > 5)) GTEST_SKIP() << "one of each layout is enough for today";
  Open(0);
  TarvoXorShiftRandom random(GetParam());
  double nextTap = 0;
  const auto tapAnything = [&] {
    const auto items = RescueHintService::GetItemsOnScreen();
    if (items.empty() || Clock::Instance().GameTime() < nextTap) return;
    nextTap = Clock::Instance().GameTime() + 0.5;
    const auto* item = items[size_t(random.Next(0, int(items.size())))];
    const Vec2 pixel = CameraService::Instance().Camera().WorldToScreen(item->Object().Position());
    Input::Instance().Feed(1, TouchPhase::Began, pixel);
    Input::Instance().Feed(1, TouchPhase::Ended, pixel);
  };
  PlayToTheEnd(tapAnything);
  EXPECT_EQ(State(), RescueGameState::Losing);
  RunUntil([] { return TopDialog<RescueLevelLostDialog>() != nullptr; });
  TapInDialog("Content/TryAgain");
  Run(0.1);
  const size_t things = RescueGameplayAreaService::Instance().GetMatchItems().size();
  PlayToTheEnd([] {});
  EXPECT_EQ(State(), RescueGameState::Losing);
  EXPECT_EQ(RescueGameplayAreaService::Instance().GetMatchItems().size(), things) << "some have left the board";
  if (auto* danger = Root().GetInTree<RescueDangerController>()) {
    const auto* captive = Root().GetInTree<RescueGameplayCharacterController>();
    EXPECT_LT(
        glm::distance(Vec2(danger->Object().Find("Head")->Position()), Vec2(captive->ToonEffectPivot().Position())),
        1.5)
        << "it should touch him";
  }
}

class ARescueFinger : public testing::Test, protected HeadlessGame {
 protected:
  using HeadlessGame::Run;
  ARescueFinger() : HeadlessGame({.Level = 12}) {
    InventoryService::Instance().SetItemAmount(InventoryType::HasSeenRescueTutorialLevel, 1);
  }
  void Open(const std::string& name, const std::function<void(Data::RescueLevel::RescueLevelData&)>& change = {}) {
    auto level = RescueLevelDataService::GetRescueLevelData("RescueLevel_" + name);
    if (change) change(*level);
    RescueLevelDataService::Instance().LoadRescueLevel("RescueLevel_" + name, std::move(level));
    Scenes::Instance().OpenRescueGameplayScene();
    RunUntilSceneIsOpen();
  }
  static bool IsOver() { return RescueGameManager::Instance().State() != RescueGameState::Playing; }
  static bool IsWon() { return RescueGameManager::Instance().State() == RescueGameState::Winning; }
};

TEST_F(ARescueFinger, WinsHalfOfTheFirstLevelsWithoutHaste) {
  int won = 0;
  for (const char* name : {"Tutorial", "0001", "0002", "0004"}) {
    Open(name);
    RescuePlayer player(0.8f, 1.6f);
    RunUntil([&] { return player.Step(), IsOver(); }, 150);
    won += IsWon();
  }
  EXPECT_GE(won, 2);
}

TEST_F(ARescueFinger, MovesTheWallOfTheDollsHouseWithItsFirstMatches) {
  for (const char* name : {"0001", "0003"}) {
    Open(name);
    RescuePlayer player;
    RunUntil([&] { return player.Step(), RescueGameplayAnimatedObjectsService::Instance().DidWallReachAt(0.97f); }, 8);
  }
}

TEST_F(ARescueFinger, IsNotNeededWhereNothingCanBeMatched) {
  Open("0001", [](auto& level) {
    level.clear_items();
    for (const char* kind : {"Key", "Hammer", "Wrench", "Scissors", "Brush"}) {
      auto& item = *level.add_items();
      item.set_itemtype(ItemTypeService::Instance().GetItemTypeIndex(kind));
      item.set_count(3);
    }
  });
  const auto things = RescueGameplayAreaService::Instance().GetMatchItems();
  for (size_t i = 0; i < things.size(); i += 3) things[i]->Remove();
  RunUntil(&IsOver, 100);
  EXPECT_TRUE(IsWon());
}

// The pile sleeps while nobody touches it, and what is thrown into a full one sticks in its box.
TEST_F(ARescueFinger, RestsWithoutShootingThingsThroughThePile) {
  Open("0001");
  const auto things = [] { return RescueGameplayAreaService::Instance().GetMatchItems(); };
  RescueItemSpawnerService::Instance().OnMatchCompleted(things());
  Run(30);
  Tap(Vec3(0, 6.5f, 0));
  for (int frame = 0; frame < 10; ++frame) {
    Run(0.02);
    for (const auto* thing : things()) ASSERT_LT(glm::length(thing->Body().Velocity()), 15);
  }
}

TEST(ARescueScene, GivesWayToHomeWhereTheLevelCannotBeBuilt) {
  HeadlessGame game({.Level = 12});
  game.ExpectError("no rescue level is loaded");
  Scenes::Instance().OpenRescueGameplayScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
}
}  // namespace
}  // namespace game
