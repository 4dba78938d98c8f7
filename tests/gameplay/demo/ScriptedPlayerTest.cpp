#include "gameplay/demo/ScriptedPlayer.h"

#include <gmock/gmock.h>

#include "database/dao/GeneralDao.h"
#include "engine/core/Random.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameTimerService.h"
#include "player/InventoryService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/LongRuns.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// A few short levels from the whole table; all levels in a long run.
std::vector<int> Levels() {
  if (!InLongRuns(true, false)) return {1, 2, 6, 11, 21, 36, 51, 81, 121, 191};
  std::vector<int> all(200);
  std::iota(all.begin(), all.end(), 1);
  return all;
}
class WholeLevel : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, WholeLevel, testing::ValuesIn(Levels()), testing::PrintToStringParamName());

void PlayToTheEnd(LevelGame& game, const std::function<void()>& meanwhile = {}) {
  ScriptedPlayer player(0.15f);
  const auto isWon = [] { return GameManager::Instance().State() == GameState::Won; };
  int outside = 0;  // a heap that comes down hard may press something into the floor for a moment
  for (int frame = 0; !isWon() && frame < 400 * 60; ++frame) {
    if (meanwhile && frame % 47 == 0) meanwhile();
    player.Step();
    game.Frame();
    if (frame % 10) continue;
    outside = game.Escaped().empty() ? 0 : outside + 1;
    if (outside > 5) ASSERT_EQ(game.Escaped(), std::vector<std::string>()) << "after " << frame / 60 << " s";
  }
  EXPECT_TRUE(isWon()) << int(GameManager::Instance().State());
  game.Run(3);
  EXPECT_EQ(game.HeldLocks(), std::vector<std::string>{"Pause"}) << "by the dialog that celebrates";
}

TEST_P(WholeLevel, IsPlayedToItsEnd) {
  LevelGame game(GetParam());
  PlayToTheEnd(game);
}

TEST_P(WholeLevel, BearsBoostersAtAnyTime) {
  LevelGame game(GetParam());
  auto& inventory = InventoryService::Instance();
  PlayToTheEnd(game, [&] {
    if (auto* const dialog = DialogService::Instance().CurrentDialog()) {
      inventory.SetItemAmount(InventoryType::Coin, 1000);
      // The other dialog explains again how things match.
      if (auto* const buy = dialog->Object().Find("Content/Buy/Button")) return game.Tap(*buy);
      return void(dialog->CloseByBackButton());
    }
    static constexpr std::pair<const char*, InventoryType> boosters[] = {{"Magnet", InventoryType::MagnetBooster},
                                                                         {"Undo", InventoryType::UndoBooster},
                                                                         {"Twister", InventoryType::ShuffleBooster},
                                                                         {"Freeze", InventoryType::FreezeBooster}};
    const auto& [name, type] = boosters[size_t(Random::Instance().Int(0, 4))];
    inventory.SetItemAmount(type, 9);
    game.Tap(
        *GameplayUIService::Instance().BottomPanel().Object().Find(std::string("Boosters/InGameBoosters/") + name));
  });
}

TEST(LostLevel, IsWonInTheSecondTry) {
  LevelGame game(6);
  GeneralDao::Instance().SetFreeEgoAsClaimed(0);
  GameTimerService::Instance().OverrideTimerData(100, 2);
  game.RunUntil([] { return GameManager::Instance().State() == GameState::TimeOffer; }, 3);
  for (const char* button : {"Close", "Close", "Content/TryAgain"}) {
    game.Run(1.2);
    game.Tap(*DialogService::Instance().CurrentDialog()->Object().Find(button));
  }
  game.Run(2);
  PlayToTheEnd(game);
}
}  // namespace
}  // namespace game
