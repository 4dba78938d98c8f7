#include "startup/gates/NoSpaceLeftUtils.h"

#include <gtest/gtest.h>

#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "tests/support/FullDisk.h"

namespace game {
namespace {
TEST(NoSpaceLeftUtilsTest, NothingBehindTheMessageCanBeTouched) {
  HeadlessGame game({.Level = 12});
  SceneObject& play = MainSceneUI::Instance().HomePage().PlayButton().Object();
  NoSpaceLeftUtils::ShowPopup();
  game.Run(0.5);
  game.Tap(play);
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());

  CloseNoSpaceLeft(game);
  game.Run(0.5);
  EXPECT_FALSE(game.Root().GetInTree<AcceptDialog>());
  game.Tap(play);
  game.Run(1);
  EXPECT_TRUE(DialogService::Instance().IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
