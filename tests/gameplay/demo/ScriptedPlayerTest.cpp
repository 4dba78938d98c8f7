#include "gameplay/demo/ScriptedPlayer.h"

#include <gmock/gmock.h>

#include "gameplay/timer/GameTimerService.h"
#include "tests/gameplay/LevelGame.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// Short ones from the whole table; all of them in a long run.
std::vector<int> Levels() {
  const char* isLong = getenv("GEARLOOM_LONG");
  if (!isLong || !*isLong) return {1, 2, 6, 11, 21, 36, 51, 81, 121, 191};
  std::vector<int> all(200);
  std::iota(all.begin(), all.end(), 1);
  return all;
}
class WholeLevel : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, WholeLevel, testing::ValuesIn(Levels()), testing::PrintToStringParamName());

void PlayToTheEnd(LevelGame& game) {
  ScriptedPlayer player(0.15f);
  const auto isPlaying = [] { return GameManager::Instance().State() == GameState::Playing; };
  for (int frame = 0; isPlaying() && frame < 400 * 60; ++frame) {
    player.Step();
    game.Frame();
    if (frame % 60 == 0) ASSERT_EQ(game.Escaped(), std::vector<std::string>()) << "after " << frame / 60 << " s";
  }
  EXPECT_EQ(GameManager::Instance().State(), GameState::Won);
  game.Run(3);
  EXPECT_EQ(game.HeldLocks(), std::vector<std::string>{"Pause"}) << "by the dialog that celebrates";
}

TEST_P(WholeLevel, IsPlayedToItsEnd) {
  LevelGame game(GetParam());
  PlayToTheEnd(game);
}

TEST(LostLevel, IsWonInTheSecondTry) {
  LevelGame game(6);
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
