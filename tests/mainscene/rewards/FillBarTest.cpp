#include "mainscene/rewards/FillBar.h"

#include <gtest/gtest.h>

#include "engine/text/TextRenderer.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "tests/support/HeadlessGame.h"

namespace game {
using enum InventoryType;

TEST(FillBarTest, FillsThroughItsStagesAndSaysWhatComesNext) {
  HeadlessGame game({.Level = 12});
  const std::vector<StepRewardData> stages = {{10, {{MagnetBooster, 1}}}, {20, {{Coin, 100}}}};
  const struct {
    const char* Name;
    FillBar::Progress Progress;
    const char *Before, *After;
    InventoryType Reward;
  } cases[] = {
      {"over an end", {stages, 0, 8, 15}, "8/10", "13/20", GrandCoin},
      {"to the end of all", {stages, 1, 13, 90}, "13/20", "All done!", GrandCoin},
      {"large numbers", {{{12000, {{Coin, 100}}}}, 0, 999, 1}, "999/12,000", "1,000/12,000", GrandCoin},
      {"nothing new", {stages, 0, 8, 0}, "8/10", "8/10", MagnetBooster},
      {"the event is over", {stages, 0, 8, 1, false, true}, "8/10", "Finished", MagnetBooster},
  };
  for (const auto& [name, progress, before, after, reward] : cases) {
    SCOPED_TRACE(name);
    auto& bar = Instantiate<FillBar>("UI/MainScene/Event/FillBar");
    const auto& text = *bar.Object().Find("Track/Text")->Get<TextRenderer>();
    bar.Initialize(progress);
    EXPECT_EQ(text.Text(), before);
    game.Run(4);
    EXPECT_EQ(text.Text(), after);
    EXPECT_EQ(bar.Object().GetInTree<StickerRewardDisplay>()->Reward().RewardType, reward);
    bar.Object().Destroy();
  }
}
}  // namespace game
