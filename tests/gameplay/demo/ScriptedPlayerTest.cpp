#include "gameplay/demo/ScriptedPlayer.h"

#include <gmock/gmock.h>

#include "tests/gameplay/LevelGame.h"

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

TEST_P(WholeLevel, IsPlayedToItsEnd) {
  LevelGame game(GetParam());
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
}  // namespace
}  // namespace game
