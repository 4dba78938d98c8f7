#include <gmock/gmock.h>

#include "gameplay/board/LevelService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/boosters/LightningBoosterRocket.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/session/LevelSessionService.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/InventoryService.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
using enum InventoryType;
using testing::IsEmpty;

constexpr int Lightning = ItemTypeService::LightningBoosterItemIndex, Clock = ItemTypeService::ClockBoosterItemIndex;

int ThingsLeft(const char* letters) {
  int count = 0;
  for (; *letters; ++letters) count += GameplayBoardService::Instance().GetItemCount(LevelGame::TypeOf(*letters));
  return count;
}
float TimeLeft() {
  return GameTimerService::Instance().GetRemainingTime();
}
BaseItem* FindBooster(int itemType) {
  for (BaseItem* item : GameplayBoardService::Instance().GetAllItems())
    if (item->ItemType() == itemType) return item;
  return nullptr;
}
void TapBooster(LevelGame& game, int itemType) {
  const BaseItem* booster = FindBooster(itemType);
  ASSERT_TRUE(booster);
  game.Tap(booster->Object().Position());
  EXPECT_EQ(booster->ItemState(), ItemState::WillBeDestroyed);
}
void TryAgain() {
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, LevelSessionService::Instance().Retry());
}

TEST(BoosterItems, ActWhereTheyAreTapped) {
  LevelGame game(12, {.Goals = {{'a', 6}}, .Others = {{'b', 3}, {'c', 2}}});
  LevelService::Instance().CreateBoosters(2, 1);
  game.Run(2.5);

  TapBooster(game, Lightning);
  game.Run(3);
  EXPECT_EQ(ThingsLeft("b"), 0) << "first goes what is in the way";
  EXPECT_EQ(ThingsLeft("ac"), 8);
  EXPECT_THAT(game.HeldLocks(), IsEmpty());

  GameTimerService::Instance().OverrideTimerData(100, 0.3f);
  TapBooster(game, Clock);
  game.Run(3);
  EXPECT_EQ(GameManager::Instance().State(), GameState::Playing) << "nobody sells time while some is on its way";
  EXPECT_GT(TimeLeft(), 7);
  EXPECT_LE(TimeLeft(), 10);

  game.TapAll("aaa");
  game.Run(2);
  TapBooster(game, Lightning);
  game.RunUntil([] { return GameManager::Instance().State() == GameState::Won; }, 4);
  EXPECT_THAT(game.Escaped(), IsEmpty());
}

TEST(BoosterItems, HitWhatMovesAndMissWhatIsGone) {
  LevelGame game(12, {.Goals = {{'a', 6}}, .Others = {}});
  LevelService::Instance().CreateBoosters(1, 0);
  game.Run(2.5);
  const auto things = GameplayBoardService::Instance().GetAllItemsOfType(LevelGame::TypeOf('a'));
  TapBooster(game, Lightning);
  std::vector<Ref<MatchItem>> targets;
  for (MatchItem* thing : things)
    if (thing->ItemState() == ItemState::WillBeDestroyed) targets.push_back(thing);
  ASSERT_EQ(targets.size(), 3u);

  const auto rockets = [&] { return game.Root().GetAllInTree<LightningBoosterRocket>(); };
  game.RunUntil([&] { return rockets().size() == 3; }, 1);
  game.Run(0.3);
  const Vec3 corner{-3.5f, 3, -4};
  targets[0]->Object().SetPosition(corner);
  targets[0]->Body().SetKinematic(true);
  targets[1]->Remove();
  float nearest = 100;
  const auto haveLanded = [&] {
    for (const auto* rocket : rockets())
      nearest = std::min(nearest, glm::distance(rocket->Object().Position(), corner));
    return rockets().empty();
  };
  game.RunUntil(haveLanded, 4);
  EXPECT_LT(nearest, 0.3f);
  game.Run(3);
  EXPECT_EQ(ThingsLeft("a"), 3);
  EXPECT_THAT(rockets(), IsEmpty());
  EXPECT_THAT(game.HeldLocks(), IsEmpty());
}

TEST(BoosterItems, WinAlsoWhereTheTrayIsFullBeforeTheyStrike) {
  LevelGame game(
      12, {.Goals = {{'a', 3}}, .Others = {{'b', 1}, {'c', 1}, {'d', 1}, {'e', 1}, {'f', 1}, {'g', 1}, {'h', 1}}});
  LevelService::Instance().CreateBoosters(1, 0);
  game.Run(2.5);
  const auto take = [](char letter) {
    GameplayBoardService::Instance().GetAllItemsOfType(LevelGame::TypeOf(letter)).at(0)->TrySelect();
  };
  for (const char letter : {'b', 'c', 'd', 'e', 'f', 'g'}) take(letter);
  game.Run(1.5);
  FindBooster(Lightning)->TrySelect();
  take('h');
  game.RunUntil([] { return GameManager::Instance().State() != GameState::Playing; }, 5);
  EXPECT_EQ(GameManager::Instance().State(), GameState::Won);
}

// Whatever the boosters are doing when the player begins again, the new try is like any other.
TEST(BoosterItems, LeaveNothingBehind) {
  LevelGame game(12, {.Goals = {{'a', 6}}, .Others = {{'b', 6}}});
  for (const double moment : {0.1, 0.5, 0.7, 1.0, 1.4}) {
    SCOPED_TRACE(moment);
    LevelService::Instance().CreateBoosters(1, 1);
    game.Run(2.5);
    GameplayPrelevelBoosterService::Instance().PlayPrelevelBoosters(true, true);
    FindBooster(Clock)->TrySelect();
    FindBooster(Lightning)->TrySelect();
    game.Run(moment);
    TryAgain();
    game.Run(0.1);
    EXPECT_EQ(game.Root().GetAllInTree<BaseItem>(false).size(), 12u);
    EXPECT_THAT(game.Root().GetAllInTree<LightningBoosterRocket>(), IsEmpty());
    EXPECT_THAT(game.HeldLocks(), IsEmpty());
    game.Run(2);
    EXPECT_NEAR(TimeLeft(), 300 - 2.1, 0.1);
    game.TapAll("a");
    EXPECT_EQ(game.Tray(), "a");
  }
  GameplayPrelevelBoosterService::Instance().PlayPrelevelBoosters(true, true);
  game.Run(1.5);
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
}

// What boosters have taken out of the tray belongs to the old try, too.
TEST(ThingsOnTheirWay, EndWithTheTry) {
  LevelGame game(12, {.Goals = {{'a', 6}}, .Others = {{'b', 6}}});
  auto& panel = GameplayUIService::Instance().BottomPanel();
  struct {
    const char* Button;  // null: the brush sweeps the tray
    InventoryType Booster;
    const char* LeftInTray;
  } static constexpr cases[] = {{"", UndoBooster, ""},
                                {"Undo", UndoBooster, "a"},
                                {"Magnet", MagnetBooster, "b"},
                                {"Twister", ShuffleBooster, "ab"}};
  for (const auto& [button, booster, leftInTray] : cases) {
    SCOPED_TRACE(button);
    game.TapAll("ab");
    game.Run(1);
    InventoryService::Instance().SetItemAmount(booster, 1);
    *button ? game.Tap(*panel.Object().Find(std::string("Boosters/InGameBoosters/") + button))
            : panel.ClearBottomPanel(1);
    game.Run(0.05);
    EXPECT_EQ(game.Tray(), leftInTray);
    TryAgain();
    game.Run(2);
    const auto things = game.Root().GetAllInTree<BaseItem>();
    EXPECT_EQ(std::ranges::count_if(things, [](const BaseItem* thing) { return !thing->IsInPool(); }), 12);
    EXPECT_THAT(game.HeldLocks(), IsEmpty());
  }
}

struct Choice {
  LevelGame::Board Board;
  const char *Tapped, *Chosen;  // in capitals: what lay in the tray
};

TEST(TargetsOfLightning, GoFromWhatIsInTheWayToWhatIsWanted) {
  const Choice choices[] = {
      {{.Goals = {{'a', 3}}, .Others = {{'b', 3}}}, "", "bbb aaa"},
      {{.Goals = {{'a', 3}}, .Others = {{'b', 3}}}, "bb", "BBb aaa"},
      {{.Goals = {{'a', 3}}, .Others = {{'b', 3}}}, "ab", "Bbb Aaa"},
      {{.Goals = {{'a', 6}}, .Others = {{'b', 2}}}, "b", "aaa aaa"},
      {{.Goals = {{'a', 2}}, .Others = {{'b', 1}}}, "ab", ""},
  };
  for (const auto& [board, tapped, chosen] : choices) {
    SCOPED_TRACE(chosen);
    LevelGame game(12, board);
    game.TapAll(tapped);
    game.Run(1);
    std::string found;
    for (const MatchItem* item : MatchItemTargetService::Instance().GetMatchTargets(2)) {
      if (found.size() == 3) found += ' ';
      found += char(item->ItemType() - LevelGame::TypeOf('a') + (item->ItemContainer() ? 'A' : 'a'));
    }
    EXPECT_EQ(found, chosen);
  }
}

struct Brought {
  const char* Name;
  int Level;
  bool ChoosesLightning, ChoosesTime;
  int Lightnings, Clocks;  // that the player owns
  int LeftLightnings, LeftClocks;
  int Destroyed, ExtraTime;
};
void PrintTo(const Brought& row, std::ostream* out) {
  *out << row.Name;
}
class BoostersBroughtAlong : public testing::TestWithParam<Brought> {};

TEST_P(BoostersBroughtAlong, ArePaidForAndPlayed) {
  const Brought& row = GetParam();
  LevelGame game(row.Level, {.Goals = {{'a', 12}}, .Others = {{'b', 6}}});
  game.Run(6);
  auto& inventory = InventoryService::Instance();
  inventory.SetItemAmount(LightningBooster, row.Lightnings);
  inventory.SetItemAmount(TimeBooster, row.Clocks);
  PrelevelBoosterService::Instance().SetBoostersForNextSession(row.ChoosesTime, row.ChoosesLightning);
  TryAgain();
  game.Run(0.8);
  const auto& stage = GameplayPrelevelBoosterService::Instance();
  const bool plays = row.Destroyed + row.ExtraTime > 0;
  EXPECT_EQ(stage.IsPreLevelBoosterAnimationPlaying(), plays);
  game.TapAll("a");
  EXPECT_EQ(game.Tray(), plays ? "" : "a") << "the level waits for them";
  game.RunUntil([&] { return !stage.IsPreLevelBoosterAnimationPlaying(); }, 8);
  game.Run(1.5);
  EXPECT_EQ(inventory.GetItemAmount(LightningBooster), row.LeftLightnings);
  EXPECT_EQ(inventory.GetItemAmount(TimeBooster), row.LeftClocks);
  EXPECT_EQ(ThingsLeft("ab"), 18 - row.Destroyed - int(game.Tray().size()));
  EXPECT_NEAR(GameTimerService::Instance().GetInitialTime(), 300 + row.ExtraTime, 0.01);
  EXPECT_THAT(game.HeldLocks(), IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(All, BoostersBroughtAlong,
                         testing::Values(Brought{"none", 14, false, false, 2, 2, 2, 2, 0, 0},
                                         Brought{"both", 14, true, true, 2, 1, 1, 0, 9, 30},
                                         Brought{"one that has run out", 14, true, true, 1, 0, 0, 0, 9, 0},
                                         Brought{"the first lightning, a present", 11, false, false, 0, 0, 0, 0, 9, 0},
                                         Brought{"the first clock, a present", 13, false, false, 0, 0, 0, 0, 0, 30}));
}  // namespace
}  // namespace game
