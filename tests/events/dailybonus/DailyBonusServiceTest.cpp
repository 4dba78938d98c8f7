#include "events/dailybonus/DailyBonusService.h"

#include <gmock/gmock.h>
#include <pingResponseMessage.pb.h>

#include "database/dao/DailyBonusMetaDao.h"
#include "database/dao/GeneralDao.h"
#include "events/EventType.h"
#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusRewardController.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
namespace {
using enum InventoryType;

struct DailyBonusServiceTest : testing::Test {
  explicit DailyBonusServiceTest() {
    InventoryService::Instance().SetCurrentLevel(21);
    LifeService::Instance().Initialize();
    Bonus.Initialize();
    Bonus.InformDailyBonusAvailability(true);
  }
  // The rewards of the document, each with its type, amount and weight.
  static void Send(const std::vector<std::array<int, 3>>& rewards, const std::string& more = "") {
    std::string list;
    for (const auto& [type, amount, weight] : rewards)
      list += fmt::format(R"({}{{"reward_type": {}, "amount": {}, "weight": {}}})", list.empty() ? "" : ", ", type,
                          amount, weight);
    DailyBonusService::Instance().OnDailyBonusDataReceived(
        fmt::format(R"({{"conditional_data": [{{"condition_type": 0, "rewards": [{}]}}]{}}})", list, more), 3);
  }

  ServiceWorld World;
  DailyBonusService& Bonus = DailyBonusService::Instance();
};

TEST_F(DailyBonusServiceTest, ADayHasOneBoardThatEndsWithIt) {
  World.SetTime(1'696'118'400);
  EXPECT_EQ(Bonus.GetDailyBonusId(), -1);
  World.SetTime(1'696'118'400 + 366 * 86'400);
  EXPECT_EQ(Bonus.GetDailyBonusId(), 366);
  DailyBonusStateData board = Bonus.OpenBoard(false);
  board.RevealedGifts[3] = 1;
  DailyBonusService::StoreBoard(board);
  EXPECT_EQ(Bonus.OpenBoard(false).Serialize(), board.Serialize());
  World.Pass(86'400);
  EXPECT_FALSE(DailyBonusService::Board());
  EXPECT_EQ(Bonus.OpenBoard(false).RevealedGifts, std::vector<int>(12));

  for (const char* broken : {"", "x", "1", "367,1|0", "367,1|2|x,1:1:1", "367,0|0|0|0|0|0|0|0|0|0|0|0,1:1"}) {
    DailyBonusMetaDao::Instance().DailyBonusLastState.Set(broken);
    EXPECT_TRUE(Bonus.OpenBoard(false).IsWhole()) << broken;
  }
}

TEST_F(DailyBonusServiceTest, TheServersDocumentHoldsFromTheNextDayOnAndOnlyIfItFillsABoard) {
  Bonus.OnMainSceneInitialize();
  const auto types = [&] {
    std::vector<int> all;
    for (const auto& [reward, weight] : Bonus.OpenBoard(false).BoardRewards) all.push_back(int(reward.RewardType));
    return all;
  };
  const auto before = types();
  Send({{2, 5, 0}, {2, 9, 0}, {2, 9, 0}, {10, 1, 1}, {11, 1, 1}, {2004, 1, 1}, {30, 60, 1}});
  Bonus.OnMainSceneInitialize();
  EXPECT_EQ(types(), before);
  World.Pass(86'400);
  Bonus.OnMainSceneInitialize();
  EXPECT_THAT(types(), testing::UnorderedElementsAre(2, 2, 10, 11)) << "no gift twice, no cards, no free lives";

  Send({{2, 5, 1}, {10, 1, 1}, {11, 0, 1}, {777, 1, 1}});
  World.Pass(86'400);
  Bonus.OnMainSceneInitialize();
  EXPECT_EQ(types().size(), 4u);
}

TEST_F(DailyBonusServiceTest, DrawsByWeight) {
  const auto reward = [](int type, int weight) { return DailyBonusReward{{InventoryType(type), 1}, weight}; };
  const std::vector<DailyBonusReward> pool{reward(10, 5), reward(11, 1), reward(12, 0), reward(13, 50), reward(14, 5)};
  int heavyFirst = 0;
  for (int seed = 1; seed <= 100; ++seed) {
    TarvoXorShiftRandom random(seed), again(seed);
    const auto sorted = DailyBonusRewardController::GetESSortedRewards(random, pool);
    EXPECT_EQ(sorted[0].RewardData.RewardType, MagnetBooster) << "without a weight it always comes";
    EXPECT_EQ(sorted, DailyBonusRewardController::GetESSortedRewards(again, pool));
    heavyFirst += sorted[1].RewardData.RewardType == UndoBooster;
  }
  EXPECT_GT(heavyFirst, 65);
}

TEST_F(DailyBonusServiceTest, AClaimIsPaidOnceAndToldUntilTheServerHasHeardOfIt) {
  InventoryService::Instance().SetItemAmount(InventoryType::Life, 4);
  const std::string board = Bonus.OpenBoard(false).Serialize();
  Bonus.InformDailyBonusAvailability(false);
  EXPECT_FALSE(Bonus.ClaimDailyBonus({Coin, 100})) << "another phone has it";
  Bonus.InformDailyBonusAvailability(true);
  EXPECT_TRUE(Bonus.ClaimDailyBonus({InventoryType::Life, 3}));
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Life), 5);
  EXPECT_EQ(InboxDao::Instance().GetCount(), 2);
  EXPECT_EQ(InboxService::Instance().GetCount(), 0) << "they still fly";
  EXPECT_FALSE(Bonus.ClaimDailyBonus({Coin, 100}));
  Bonus.InformDailyBonusAvailability(true);
  EXPECT_FALSE(Bonus.IsEligible()) << "the server does not know of the claim";

  World.Pass(600);
  CommandList commands;
  Bonus.TryAddDailyClaimCommand(commands);
  EXPECT_EQ(commands.size(), 1u);
  EXPECT_EQ(Bonus.GetClaimDuration(), 600);
  Bonus.UpdateDailyBonusStatus(true);
  EXPECT_TRUE(Bonus.IsEligible());
  Bonus.TryAddDailyClaimCommand(commands);
  EXPECT_EQ(commands.size(), 1u);
  EXPECT_NE(Bonus.OpenBoard(false).Serialize(), board) << "another chance makes the next one";
}

TEST_F(DailyBonusServiceTest, ComesByItselfAfterSomeTries) {
  Send({}, R"(, "force_show_cap": 4, "force_show_level_try_intervals": [3, 1, 2])");
  World.Pass(86'400);
  Bonus.OnMainSceneInitialize();
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  std::string shown;
  for (int level = 0; level < 12; ++level) {
    Bonus.OnLevelEnd();
    const bool isDue = bool(lane.Find(int(MainSceneFlowTaskOrder::DailyBonusForceShow), {.Upcoming = true}));
    shown += isDue ? 'x' : '.';
    lane.Clear();
    if (isDue) Bonus.OpenBoard(true);
  }
  EXPECT_EQ(shown, "..xx.x.x....");
}

TEST_F(DailyBonusServiceTest, ComesAgainEverLessOftenWhenItsOpeningsAreUsedUp) {
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  for (const auto& [cap, expected] : {std::pair(1, "x..x.....x."), {2, "xx..x.....x"}, {0, "..........."}}) {
    Send({}, fmt::format(R"(, "force_show_cap": {}, "force_show_level_try_intervals": [1])", cap));
    World.Pass(86'400);
    Bonus.OnMainSceneInitialize();
    std::string shown;
    while (shown.size() < 11) {
      Bonus.OnLevelEnd();
      Bonus.OnMainSceneInitialize();
      const bool isDue = bool(lane.Find(int(MainSceneFlowTaskOrder::DailyBonusForceShow), {.Upcoming = true}));
      shown += isDue ? 'x' : '.';
      lane.Clear();
      if (isDue) Bonus.OpenBoard(true);
    }
    EXPECT_EQ(shown, expected);
  }
}

TEST_F(DailyBonusServiceTest, ComesLaterIfAnotherPopupLedIntoTheNextLevelBeforeItsTurn) {
  Bonus.OnMainSceneInitialize();
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  std::string due;
  while (due.size() < 4) {
    Bonus.OnLevelEnd();
    Bonus.OnMainSceneInitialize();
    due += lane.Find(int(MainSceneFlowTaskOrder::DailyBonusForceShow), {.Upcoming = true}) ? 'x' : '.';
    lane.Clear();
  }
  EXPECT_EQ(due, "x.xx");
}

// On days with many events it has no tile.
TEST_F(DailyBonusServiceTest, ComesToWhoeverPlaysOneLevelADay) {
  Bonus.OnMainSceneInitialize();
  Bonus.OnLevelEnd();
  EXPECT_TRUE(FlowTaskService::Instance()
                  .Lane(FlowTaskLaneType::MainScene)
                  .Find(int(MainSceneFlowTaskOrder::DailyBonusForceShow), {.Upcoming = true}));
}

// Five other events, which leave the bonus no place at home.
struct Crowd final : IGameLogicListener {
  Crowd() { GameLogicCallbackService::Instance().Register(*this); }
  void OnMainSceneInitialize() override {
    using enum DisplayType;
    auto& displays = MenuDisplayService::Instance();
    for (const auto type : {SuperBall, RivetPass, Merge, MissionCenter, CoinFrenzy}) {
      auto& tile = Instantiate<DisplayBase>("UI/MainScene/MenuDisplay/LockedDisplays/DailyBonusLockedDisplay",
                                            &displays.DisplayContainer());
      tile.Initialize(0);
      displays.AddDisplay(type, tile);
    }
    displays.RepositionDisplays();
  }
};
// Whether the board opens by itself when the player comes home from so many levels.
bool ComesAfter(HeadlessGame& game, int levels, bool isCrowded = true) {
  const auto crowd = isCrowded ? std::make_unique<Crowd>() : nullptr;
  const Callback<> play{&game.Root(), [levels] {
    for (int i = 0; i < levels; ++i) DailyBonusService::Instance().OnLevelEnd();
  }};
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = play});
  game.RunUntilSceneIsOpen();
  game.Run(3);
  return game.TopDialog<DailyBonusClaimDialog>() != nullptr;
}
TEST(DailyBonusAtHome, ComesWhenItIsDueAlsoIfALostLevelWasTriedAgain) {
  HeadlessGame game({.Level = 21});
  GeneralDao::Instance().SetEventTutorialAsShown(EventType::DailyBonus);
  DailyBonusService::Instance().InformDailyBonusAvailability(true);
  EXPECT_TRUE(ComesAfter(game, 3, false));
}
TEST(DailyBonusAtHome, ComesAgainWhereItHasNoTileUntilItIsTaken) {
  const FreshFolder folder;
  {
    HeadlessGame game({.Level = 21, .Data = folder / "first"});
    DailyBonusService::Instance().InformDailyBonusAvailability(true);
    ASSERT_TRUE(ComesAfter(game, 1));
    CopyData(Engine::Instance().Options().Data, folder / "killed");
  }
  HeadlessGame game({.Data = folder / "killed"});
  auto& bonus = DailyBonusService::Instance();
  bonus.InformDailyBonusAvailability(true);
  EXPECT_FALSE(ComesAfter(game, 2));
  EXPECT_FALSE(ComesAfter(game, 1, false)) << "its tile is enough";
  EXPECT_TRUE(ComesAfter(game, 0));
  game.TapInDialog("Content/Close");
  EXPECT_FALSE(ComesAfter(game, 0)) << "he has just closed it";
  bonus.ClaimDailyBonus({Coin, 10});
  EXPECT_FALSE(ComesAfter(game, 3));
}

TEST(DailyBonusAtHome, TheNextOneComesWithTheFirstLevelAfterMidnight) {
  GameServer server;
  HeadlessGame game({.Level = 21, .Files = server.Settings()});
  game.Run(1);
  pb::PingResponseMessage answer;
  answer.set_dailybonusstate(1);
  server.Reply(pb::PING_MSG, answer);
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(24));
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Run(1);
  EXPECT_TRUE(DailyBonusService::Instance().IsEligible());
}
}  // namespace
}  // namespace game
