#include "gameplay/tray/MatchService.h"

#include <gmock/gmock.h>

#include "gameplay/dialogs/EgoSpaceDialog.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
// Letters are types of things, in the order in which they are tapped and in which they lie from left to right.
TEST(Tray, KeepsThingsOfOneTypeTogetherUntilThreeLieThere) {
  LevelGame game(12, {.Goals = {{'h', 3}}, .Others = {{'a', 9}, {'b', 9}, {'c', 3}, {'d', 3}}});
  struct {
    const char *Tapped, *AtOnce, *AtRest;
  } static constexpr cases[] = {
      {"abab", "aabb", "aabb"},        // behind the last of its type
      {"abcab", "aabbc", "aabbc"},     // the others make room
      {"abaca", "aaabc", "bc"},        // three vanish, the rest closes up
      {"aabbdba", "aaabbbd", "d"},     // two matches, one after the other
      {"cbdbcdb", "ccbbbdd", "ccdd"},  // a full tray is none while a match is to come
  };
  for (const auto& [tapped, atOnce, atRest] : cases) {
    SCOPED_TRACE(tapped);
    game.TapAll(tapped);
    EXPECT_EQ(game.Tray(), atOnce);
    game.Run(3);
    EXPECT_EQ(game.Tray(), atRest);
    EXPECT_EQ(game.HeldLocks(), std::vector<std::string>());
    GameplayUIService::Instance().BottomPanel().ClearBottomPanel(1);
    game.Run(4);
    EXPECT_EQ(game.Tray(), "") << "the brush has swept it";
    EXPECT_EQ(game.Escaped(), std::vector<std::string>());
  }
}

TEST(Tray, TakesSevenThingsAndThenOffersSpace) {
  LevelGame game(
      12, {.Goals = {{'h', 3}}, .Others = {{'a', 3}, {'b', 3}, {'c', 3}, {'d', 3}, {'e', 3}, {'f', 3}, {'g', 3}}});
  game.TapAll("abcdefgh");
  EXPECT_EQ(game.Tray(), "abcdefg");
  EXPECT_EQ(GameplayBoardService::Instance().GetItemCount(game.TypeOf('h')), 3) << "no room for it";
  game.RunUntil([] { return GameManager::Instance().State() == GameState::SpaceOffer; }, 3);
  EXPECT_TRUE(game.TopDialog<EgoSpaceDialog>());
}

TEST(Tray, ForgetsAThingThatIsGoneAndCountsWhatIsLeft) {
  LevelGame game(12, {.Goals = {{'h', 3}}, .Others = {{'a', 6}}});
  auto& tray = MatchService::Instance();
  const auto type = [](char letter) { return LevelGame::TypeOf(letter); };
  ScopeManager::Instance().CreateTask(
      ServiceScopeType::LevelSessionScope,
      tray.InstantiateCollectedItems({type('a'), type('b'), type('a'), type('c'), type('a')}));
  game.Run(0.5);
  ASSERT_EQ(game.Tray(), "abaca");
  EXPECT_EQ(tray.GetRemainingItemCountExcludingUpcomingMatch(), 5) << "no three lie side by side";

  tray.GetMatchItems(GoalFilter::All)[1]->Object().DestroyNow();
  GameplayBoardService::Instance().GetAllItemsOfType(type('a'))[0]->Object().DestroyNow();
  EXPECT_EQ(game.Tray(), "aaca");
  EXPECT_EQ(GameplayBoardService::Instance().GetItemCount(type('a')), 5);
  tray.GetMatchItems(GoalFilter::All)[2]->Object().DestroyNow();
  EXPECT_EQ(tray.GetRemainingItemCountExcludingUpcomingMatch(), 0) << "these three are about to match";
}
}  // namespace
}  // namespace game
