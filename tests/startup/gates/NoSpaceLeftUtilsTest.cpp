#include "startup/gates/NoSpaceLeftUtils.h"

#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/Pages.h"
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
  const auto& pages = MainSceneUI::Instance().Pages();
  const int home = pages.CurrentPageIndex();
  for (const float x : {500, 450, 250, 50}) {
    Input::Instance().Feed(1, x == 500 ? TouchPhase::Began : TouchPhase::Moved, {x, 300});
    game.Frame();
  }
  Input::Instance().Feed(1, TouchPhase::Ended, {50, 300});
  game.Run(1);
  EXPECT_EQ(pages.CurrentPageIndex(), home);

  CloseNoSpaceLeft(game);
  game.Run(0.5);
  EXPECT_FALSE(game.Root().GetInTree<AcceptDialog>());
  game.Tap(play);
  game.Run(1);
  EXPECT_TRUE(DialogService::Instance().IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
