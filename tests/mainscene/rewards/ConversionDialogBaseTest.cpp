#include "mainscene/rewards/ConversionDialogBase.h"

#include <gtest/gtest.h>

#include "engine/scene/ComponentClass.h"
#include "player/InventoryService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
struct CoinsForStars final : ConversionDialogBase {
  void InitializeTexts() override { _infoText->SetText("What is left becomes coins."); }
};
COMPONENT(CoinsForStars);

constexpr const char* Template = R"({"name": "CoinsForStars", "use": "Dialogs/ConversionDialog",
  "components": {"CoinsForStars": {"RelativeContainer": "Content", "TouchButton": "Touch", "FinishedText": "Content/Finished",
    "InfoText": "Content/Info", "ContinueText": "Content/Continue", "RewardDisplay": "Content/Reward"}}})";

TEST(ConversionDialog, OneRewardTurnsIntoAnotherThatIsCountedAtHome) {
  HeadlessGame game({.Level = 12, .Files = {{"Protoforms/CoinsForStars.json", Template}}});
  bool isOver = false;
  DialogService::Instance().OpenDialog<CoinsForStars>("CoinsForStars", RewardData{InventoryType::Life, 40},
                                                      RewardData{InventoryType::Coin, 4},
                                                      Callback<>{&game.Root(), [&isOver] { isOver = true; }});
  const Ref<RewardDisplay> shown = HeadlessGame::TopDialog<CoinsForStars>()->Object().GetInTree<RewardDisplay>();
  game.Run(2.3);
  EXPECT_EQ(shown->Reward().RewardType, InventoryType::Life);
  EXPECT_LT(shown->Reward().Amount, 40);
  game.Tap(Vec3(0, -8, 0));
  EXPECT_TRUE(DialogService::Instance().IsAnyActiveDialog()) << "not before the new reward is there";
  game.Run(1);
  EXPECT_EQ(shown->Reward(), (RewardData{InventoryType::Coin, 4}));
  game.Tap(Vec3(0, -8, 0));
  game.Run(0.3);
  EXPECT_TRUE(isOver);
  EXPECT_TRUE(shown) << "it flies on after the dialog";
  game.RunUntil([&] { return !shown; }, 5);
}
}  // namespace
}  // namespace game
