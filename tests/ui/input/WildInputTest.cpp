// What a child does with a phone: touches anywhere and at any time, two fingers, touches that the system takes away,
// the back key. Nothing may break, hang, or stay locked.
#include <gtest/gtest.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/input/Input.h"
#include "events/crownrush/CrownRushInfoDialog.h"
#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "levels/data/LevelDataService.h"
#include "levels/dialogs/BoosterUnlockedDialog.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "levels/dialogs/FreeLivesDialog.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "levels/session/LevelStartUtils.h"
#include "mainscene/settings/SettingsDialog.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "startup/gates/AgeVerificationDialog.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/Child.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/NoInternetConnectionDialog.h"
#include "ui/dialogs/system/QuitGameDialog.h"
#include "ui/dialogs/system/ReviewUtils.h"
#include "ui/dialogs/system/UpdateDialogs.h"
#include "ui/input/InputListener.h"
#include "ui/input/InputService.h"
#include "ui/interactables/ButtonBase.h"

namespace game {
namespace {
struct Screen {
  const char* Name;
  SceneEnum Scene;
  int Level;
};
void OpenScene(const Screen& screen) {
  if (SceneManager::Instance().SceneChangeInProgress()) return;
  InventoryService::Instance().SetCurrentLevel(screen.Level);
  LevelDataService::Instance().OnLevelReloadRequired();
  SceneManager::Instance().ChangeScene({.Target = screen.Scene});
}
template <class T>
void Show(const char* path) {
  T& dialog = DialogService::Instance().CreateDialog<T>(path);
  if constexpr (requires { dialog.Initialize(); })
    dialog.Initialize();
  else
    dialog.Initialize({});
  dialog.Show();
}
class WildInput : public testing::TestWithParam<Screen> {};

TEST_P(WildInput, BreaksNothing) {
  HeadlessGame game({.Level = std::max(GetParam().Level, 2)});
  Child child(GetParam().Level);
  for (int frame = 0; frame < 3600; ++frame) {
    // A level that has ended is followed by the next try.
    if (SceneManager::Instance().ActiveSceneEnum() != GetParam().Scene) OpenScene(GetParam());
    child.Play();
    game.Frame();
  }
  Input::Instance().CancelAll();
  game.RunUntilSceneIsOpen();
  game.Run(5);

  EXPECT_FALSE(InputListener::Instance().IsLocked());
  const DialogBase* top = DialogService::Instance().CurrentDialog();
  if (!top) {
    EXPECT_FALSE(SceneManager::Instance().ActiveInput()->IsInputLocked());
    return;
  }
  EXPECT_TRUE(top->Object().IsActive());
  const auto buttons = top->Object().GetAllInTree<ButtonBase>(false);
  const auto canBeTapped = [](const ButtonBase* button) { return button->CanBeTouched() && !button->IsInputLocked(); };
  EXPECT_TRUE(std::ranges::any_of(buttons, canBeTapped)) << top->Name() << " cannot be left";
}
// From the very first frame on, before the player has agreed to anything.
TEST(WildInputTest, FindsIntoTheGame) {
  HeadlessGame game({.HasConsent = false});
  Child child(3);
  for (int frame = 0; frame < 3600; ++frame) {
    child.Play();
    game.Frame();
  }
  game.RunUntilSceneIsOpen();
}
// Each dialog opens when the one before has been closed.
TEST(WildInputTest, LeadsOutOfEveryDialog) {
  HeadlessGame game({.Level = 2});
  UserPropertiesDao::Instance().Nickname.Set("Bo");  // nobody leaves the dialog that asks for one without typing
  Child child(7);
  const auto openOutOfLives = [] {
    if (LifeService::Instance().State() != LifeState::Unlimited) OutOfLivesDialog::Open(ShownFromType::LifePanel);
  };
  const std::function<void()> dialogs[] = {
      [] { QuitGameDialog::Open(); },
      [] { ReviewUtils::ShowReviewDialog(); },
      [] { ReviewUtils::ShowFeedbackDialog(); },
      [] { TimeHackWarningDialog::RegisterFlowTask(); },
      [] { Show<NoInternetConnectionDialog>("Dialogs/NoConnectionDialog"); },
      [] { Show<SoftUpdateDialog>("Dialogs/SoftUpdateDialog"); },
      [] { Show<AgeVerificationDialog>("Dialogs/AgeVerificationDialog"); },
      [] { SettingsDialog::Open(); },
      [] { PrelevelDialog::Open(0); },
      openOutOfLives,
      [] { FreeLivesDialog::Open(true); },
      [] { BuyBoosterDialog::Open(InventoryType::TimeBooster); },
      [] { DailyBonusClaimDialog::Open(false); },
      [] { CrownRushInfoDialog::Open({}); },
      [] { BoosterUnlockedDialog::Open(InventoryType::MagnetBooster); },
  };
  size_t opened = 0;
  for (int frame = 0; frame < 7200; ++frame) {
    if (SceneManager::Instance().ActiveSceneEnum() != SceneEnum::MainScene)
      OpenScene({"", SceneEnum::MainScene, 2});
    else if (frame % 60 == 0 && !DialogService::Instance().IsAnyActiveDialog())
      dialogs[opened++ % std::size(dialogs)]();
    child.Play();
    game.Frame();
  }
  EXPECT_GT(opened, std::size(dialogs));
}

INSTANTIATE_TEST_SUITE_P(Screens, WildInput,
                         testing::Values(Screen{"Home", SceneEnum::MainScene, 2},
                                         Screen{"FirstLevel", SceneEnum::GameplayScene, 1},
                                         Screen{"Level", SceneEnum::GameplayScene, 50}),
                         [](const auto& info) { return info.param.Name; });
}  // namespace
}  // namespace game
