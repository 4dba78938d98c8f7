/*
 * Plays three events for the home tour: the super ball, the space trip and the merge board. Each
 * is brought into a state worth showing, then opened, played for a moment and filmed, and its
 * dialogs are closed at the end. Wins are only reported to the services, without a level being
 * played. The space trip and the merge board are left out while their services say that they are
 * not played.
 */
#include "app/demo/HomeTour.h"

#include <map>

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/spacetrip/SpaceTripJoinDialog.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "modes/merge/MergeFlow.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "superball/SuperBallService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

using namespace engine;

// The player wins the last level before a super ball. It wakes, waits for a tap, and goes along into the next level.
void HomeTour::ShowSuperBall() {
  JoinSuperBall(9, false);
  const auto win = [] {
    game::UserService::Instance().OnLevelStart();
    game::MainSceneTutorialService::Instance().SetCanShowTutorial(false);  // no other tile is explained meanwhile
    game::UserService::Instance().OnLevelWon(3, 0);
  };
  // The lambda runs when the scope of the new scene has been made, so the level is won there and
  // not in the scene that is left.
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = win});
  FinishSceneChange();
  Film("superball", 6);
  game::DialogService::Instance().CurrentDialog()->CloseByBackButton();
  Film("superball", 2.4);
  game::SuperBallService::Instance().OnDisplayClick();
  Run(1);
  Picture("superball");
  game::DialogService::Instance().CloseCurrentDialog(false);
  game::MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
  Run(1);
  Picture("superball");
  game::DialogService::Instance().CloseCurrentDialog(false);
}

// The balls of a won level fly into the tile. Then one is shot, and the player sees what the board has brought.
void HomeTour::ShowSpaceTrip() {
  if (!game::SpaceTripEventService::Instance().IsPlaying()) return;
  const auto win = [] {
    game::SpaceTripEventService::Instance().OnLevelStart();
    game::SpaceTripEventService::Instance().OnLevelWon(3);
  };
  // One win is told before the scene is left, and a second when the next scene's scope has been
  // made.
  win();
  game::SceneManager::Instance().ChangeScene({.Target = game::SceneEnum::MainScene, .OnScopeCreated = win});
  FinishSceneChange();
  Film("spacetrip-balls", 4);
  auto& dialogs = game::DialogService::Instance();
  // Whatever the home screen may have opened by itself goes first, so that it does not cover the
  // join dialog.
  dialogs.CloseAllDialogs();
  game::SpaceTripJoinDialog::Open();
  Run(1);
  Picture("spacetrip");
  dialogs.CloseCurrentDialog(false);
  game::SpaceTripGameDialog::Open();
  Film("spacetrip", 2.4, 0.8);
  // The controller is looked up in the tree of the current dialog, so the game's dialog has to be
  // on top here.
  dialogs.CurrentDialog()->Object().GetInTree<game::SpaceTripGameController>()->ShootBall(1.3f);
  Film("spacetrip-shot", 9);
  dialogs.CloseCurrentDialog(false);
  Film("spacetrip-prizes", 3, 1);
  dialogs.CloseAllDialogs();
}

// The player throws things onto the merge board, and merges what he finds. On his first visit he learns how.
void HomeTour::ShowMerge() {
  auto& merge = game::MergeEventService::Instance();
  if (!merge.IsPlaying()) return;
  game::MergeFlow::Instance().OpenInfo("event_display");
  Film("merge", 1.2, 0.6);
  const auto* dialog = game::DialogService::Instance().GetOpenedTopDialog<game::MergeInfoDialog>();
  // If another dialog is on top, there is no board here to play on.
  if (!dialog) return;
  // One drag takes 12 frames, a fifth of a second: one for the touch, ten for the moves and one
  // for the release. The picture is taken before the release, while the finger is still down at
  // its goal.
  const auto drag = [&](Vec3 from, Vec3 to) {
    constexpr int steps = 10;
    const auto touch = [&](TouchPhase phase, Vec3 at) {
      Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen(at));
      Frame();
    };
    touch(TouchPhase::Began, from);
    for (int i = 1; i <= steps; ++i) touch(TouchPhase::Moved, from + (to - from) * (float(i) / steps));
    Picture("merge");
    touch(TouchPhase::Ended, to);
  };
  for (int turn = 0; turn < 6; ++turn) {
    dialog->GeneratorButton().Get<game::ActionButton>()->Click();
    Film("merge", 3, 0.5);
    // Asked anew in each turn, since the last throw and merge may have changed the board. Only the
    // first pair is merged; without one the next turn throws again.
    const auto pairs = merge.Board().Hints();
    if (pairs.empty()) continue;
    drag(dialog->Board().CellAt(pairs[0].first).Position(), dialog->Board().CellAt(pairs[0].second).Position());
    Film("merge", 1, 0.25);
  }
  game::DialogService::Instance().CloseAllDialogsSilent();
}
