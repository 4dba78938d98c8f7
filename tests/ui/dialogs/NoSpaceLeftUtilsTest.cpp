#include "ui/dialogs/system/NoSpaceLeftUtils.h"

#include <gtest/gtest.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/input/Input.h"
#include "levels/data/LevelDataService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/Pages.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/support/FullDisk.h"

namespace game {
namespace {
// Templates are read with the help of examples of their components, and the first game of a process reads all of them.
TEST(NoSpaceLeftUtilsTest, AFullDiskIsToldWhateverWasReadMeanwhile) {
  HeadlessGame game({.Level = 12});
  std::make_unique<SceneManager>().reset();
  const FullDisk full;
  game.ExpectError("was not written");
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
  game.Run(0.5);
  EXPECT_TRUE(game.Root().GetInTree<AcceptDialog>());
}

struct Place {
  const char* Name;
  void (*Go)(HeadlessGame& game);
};
template <int Index>
void GoToPage(HeadlessGame& game) {
  MainSceneUI::Instance().ChangePage(Index, true);
  game.Run(2);
}
void OpenDialog(HeadlessGame& game) {
  game.PressBack();
  EXPECT_TRUE(DialogService::Instance().IsAnyActiveDialog());
}
void BeginLevel(HeadlessGame& game) {
  EXPECT_TRUE(LevelDataService::Instance().LoadCurrentLevel());
  SceneManager::Instance().OpenGameplayScene();
  game.Run(1);
  EXPECT_TRUE(SceneManager::Instance().SceneChangeInProgress());
}
void EnterLevel(HeadlessGame& game) {
  game.RunUntilSceneIsOpen();
}
void OpenRescueLevel(HeadlessGame& game) {
  EXPECT_TRUE(RescueLevelDataService::Instance().TryLoadRescueLevel("RescueLevel_Tutorial"));
  SceneManager::Instance().OpenRescueGameplayScene();
  game.RunUntilSceneIsOpen();
}
constexpr Place Places[] = {{"home", GoToPage<0>},
                            {"journey", GoToPage<-2>},
                            {"ranks", GoToPage<-1>},
                            {"teams", GoToPage<1>},
                            {"cards", GoToPage<2>},
                            {"above a dialog", OpenDialog},
                            {"above the loading screen", BeginLevel},
                            {"a level", EnterLevel},
                            {"a rescue level", OpenRescueLevel}};
TEST(NoSpaceLeftUtilsTest, ItIsSeenAndClosedWhereverThePlayerIs) {
  HeadlessGame game({.Level = 45});
  std::optional<Vec2> usual;
  for (const Place& place : Places) {
    SCOPED_TRACE(place.Name);
    place.Go(game);
    NoSpaceLeftUtils::ShowPopup();
    game.Run(0.2);
    const auto* message = game.Root().GetInTree<AcceptDialog>();
    ASSERT_TRUE(message);
    const Vec2 button = Camera::Main()->WorldToScreen(message->Object().Find("Accept")->Position());
    if (!usual) usual = button;
    EXPECT_LT(glm::distance(button, *usual), 1);
    const int dialogs = DialogService::Instance().DialogCount();
    game.PressBack();
    game.Run(0.3);
    EXPECT_EQ(DialogService::Instance().DialogCount(), dialogs) << "the back key belongs to the message";
    CloseNoSpaceLeft(game);
    EXPECT_FALSE(game.Root().GetInTree<AcceptDialog>());
  }
}

// The disk may be full at the first start, when the player has yet to accept the terms.
TEST(NoSpaceLeftUtilsTest, ItCoversTheQuestionsBeforeTheFirstScene) {
  HeadlessGame game({.HasConsent = false});
  game.Run(1);
  const auto ordersOf = [](const AcceptDialog& dialog) {
    std::vector<int> orders;
    for (const auto* drawn : dialog.Object().GetAllInTree<Renderer>()) orders.push_back(drawn->Order());
    return orders;
  };
  const auto question = ordersOf(*game.Root().GetInTree<AcceptDialog>());
  NoSpaceLeftUtils::ShowPopup();
  const auto message = ordersOf(*CameraService::Instance().Container().GetInTree<AcceptDialog>());
  EXPECT_GT(std::ranges::min(message), std::ranges::max(question));
}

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
