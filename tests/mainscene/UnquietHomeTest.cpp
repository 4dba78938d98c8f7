// Whatever happens on the home screen, the player finds his way into the next level.
#include <gtest/gtest.h>

#include "abtest/AbAndSegmentRelatedDataMediator.h"
#include "engine/desk/DeskDevice.h"
#include "foundation/scopes/GameScene.h"
#include "foundation/texts/TimeUtils.h"
#include "levels/dialogs/BoosterUnlockedDialog.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/settings/SettingsDialog.h"
#include "social/nickname/SetNicknameDialog.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/Child.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Lesson.h"
#include "tests/support/LiveServer.h"
#include "tests/support/LongRuns.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/InputField.h"

namespace game {
namespace {
constexpr void (*Dialogs[])() = {
    [] { SettingsDialog::Open(); },
    [] { PrelevelDialog::Open(0); },
    [] { OutOfLivesDialog::Open(ShownFromType::LifePanel); },
    [] { BuyBoosterDialog::Open(InventoryType::TimeBooster); },
    [] { BoosterUnlockedDialog::Open(InventoryType::MagnetBooster); },
};

// Locks the buttons and the lane of flow tasks for a while, as the claim of a reward does.
Routine Claim(ServiceScopeType scene, float seconds) {
  const auto holds = GameScene::Find(scene)->HoldInput(true);
  co_await Seconds(seconds);
}

// A task as any feature may have it.
struct AnyTask : BaseMainSceneFlowTask {
  AnyTask(MainSceneFlowTaskOrder order, const MainSceneFlowRules& rules, Child& child)
      : BaseMainSceneFlowTask(order, rules),
        Locks(child.Number(2)),
        Time(float(child.Number(4))),
        Dialog(child.Number(int(std::size(Dialogs)) * 2)) {
    FollowFlowSpeed();
  }
  bool ShouldLockButtons() override { return Locks; }
  Routine Run() override {
    if (size_t(Dialog) < std::size(Dialogs)) Dialogs[Dialog]();
    co_await WaitForSecondsWithTimeMultiplier(Time);
    if (Time == 3) throw std::runtime_error("the popup is broken");
  }
  const bool Locks;
  const float Time;
  const int Dialog;
};

class UnquietHome : public testing::TestWithParam<int> {
 protected:
  void SomethingHappens();
  // Leaves whatever is open, and taps the play button.
  bool FindsIntoTheNextLevel();

  // Every second child has a game server, and with it all live events. Every second of these servers talks nonsense.
  bool IsOnline() const { return GetParam() % 2 != 0; }
  void SetUp() override {
    if (!IsOnline()) return;
    Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(std::time(nullptr)));  // as the server
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    AbAndSegmentRelatedDataMediator::Instance().TrySendAbAndSegmentRelatedDataCommand();
    Game.Run(1);
    if (GetParam() % 4 == 3) Server.Damage(unsigned(GetParam()));
  }
  LiveServer Server;
  HeadlessGame Game{{.Level = IsOnline() ? 45 : 24, .Files = IsOnline() ? Server.Settings() : GameStart().Files}};
  Child It{GetParam()};
};

void UnquietHome::SomethingHappens() {
  auto& clock = Clock::Instance();
  const auto chance = [&] { return It.Number(2) == 0; };
  switch (It.Number(10)) {
    case 0:
      return Dialogs[It.Number(int(std::size(Dialogs)))]();
    case 1:
      return DeskDevice::Instance().SetNetwork(chance() ? Reachability::None : Reachability::LocalNetwork);
    case 2:
      return Game.Engine().Paused(chance());
    case 3:
      return clock.SetUtc(clock.UtcNow() + std::chrono::minutes(It.Number(3000) - 1500));
    case 4:
      ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                          Claim(ServiceScopeType::MainSceneScope, float(It.Number(3))));
      return;
    case 5:
      return TimeHackWarningDialog::RegisterFlowTask();
    case 6:
      std::make_shared<LevelWonAnimationFlowTask>(std::map<int, int>{{3, It.Number(30)}}, It.Number(2) * 25)
          ->Register();
      if (chance()) SceneManager::Instance().OpenMainScene();
      return;
    default: {
      const MainSceneFlowRules rules{.ShouldWaitForAnyActiveDialog = chance(),
                                     .DelayBeforeRunSeconds = float(It.Number(2)),
                                     .ShouldListenMainSceneFlowButtonLockingSystem = chance(),
                                     .CanRunAfterPrelevelDialog = chance()};
      std::make_shared<AnyTask>(MainSceneFlowTaskOrder(10 * (1 + It.Number(91))), rules, It)->Register();
    }
  }
}

bool UnquietHome::FindsIntoTheNextLevel() {
  auto& home = MainSceneUI::Instance();
  for (int second = 0; second < 120; ++second) {
    // Some dialogs begin the level at once.
    const bool isPlaying = SceneManager::Instance().ActiveSceneEnum() == SceneEnum::GameplayScene;
    if (isPlaying || HeadlessGame::TopDialog<PrelevelDialog>()) return true;
    if (TryFollowLesson(Game, It)) {
      Game.Run(1);
      continue;
    }
    if (auto* const name = HeadlessGame::TopDialog<SetNicknameDialog>()) {  // which stays until it has one
      name->Object().GetInTree<InputField>()->SetText("Pia");
      Game.Tap(name->Object().GetInTree<ButtonWithLoadingView>()->Object());
    } else if (auto* const dialog = DialogService::Instance().CurrentDialog()) {
      // Some dialogs ask whether he is sure, or explain something first, so he must not always do the same.
      const int way = It.Number(3);
      const auto buttons = dialog->Object().GetAllInTree<ActionButton>(false);
      const auto close =
          std::ranges::find(buttons, "Close", [](const auto& button) { return button->Object().Name(); });
      if (way == 1 && close != buttons.end())  // while a lesson waits the back key does nothing
        Game.Tap((*close)->Object());
      else if (way == 2 && !buttons.empty())
        Game.Tap(buttons[size_t(It.Number(int(buttons.size())))]->Object());
      else
        Game.PressBack();
    } else if (home.Pages().IsPageActive(Pages::HomePageIndex))
      Game.Tap(home.HomePage().PlayButton().Object());
    else
      Game.Tap(home.BottomPanel().GetButton(Pages::HomePageIndex)->Object());
    Game.Run(1);
  }
  return false;
}

TEST_P(UnquietHome, NeverLocksThePlayerUp) {
  Game.IgnoreErrors();
  for (int frame = 0; frame < 3000; ++frame) {
    auto& scenes = SceneManager::Instance();
    if (!scenes.SceneChangeInProgress()) {
      if (scenes.ActiveSceneEnum() != SceneEnum::MainScene)
        scenes.OpenMainScene();
      else if (It.Number(40) == 0)
        SomethingHappens();
    }
    It.Play();
    Game.Frame();
  }
  Input::Instance().CancelAll();
  Game.Engine().Paused(false);
  Game.RunUntilSceneIsOpen();
  if (SceneManager::Instance().ActiveSceneEnum() != SceneEnum::MainScene) {
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
  }
  const bool isFree = FindsIntoTheNextLevel();
  const auto* const dialog = DialogService::Instance().CurrentDialog();
  EXPECT_TRUE(isFree) << "before him stands " << (dialog ? dialog->Object().Path() : "no dialog");
}
int ChildrenCount() {
  return InLongRuns(50, 4);
}
INSTANTIATE_TEST_SUITE_P(Children, UnquietHome, testing::Range(0, ChildrenCount()));
}  // namespace
}  // namespace game
