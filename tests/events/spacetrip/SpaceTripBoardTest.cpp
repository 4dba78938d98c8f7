/*
 * Plays the space trip through its real dialogs in a headless game, with simulated time, taps,
 * back presses and shots. Three tests put a simulation data manager under the board and so need no
 * event; the others let a live event arrive and go through the service singleton. A player takes
 * part either by joining through a game server or by a stored row for event 41. After a shot,
 * frames run until the board no longer plays, and the result is read from the service, the
 * inventory, the input lock and the dialog on top.
 */
#include <getSpaceTripInfoResponseMessage.pb.h>
#include <gtest/gtest.h>
#include <joinSpaceTripResponseMessage.pb.h>

#include "collection/packs/CardRewardView.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Screen.h"
#include "engine/physics2d/Physics2D.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/spacetrip/SpaceTripJoinDialog.h"
#include "events/spacetrip/SpaceTripMultiplierBar.h"
#include "events/spacetrip/SpaceTripRewards.h"
#include "events/spacetrip/SpaceTripWinDialog.h"
#include "events/spacetrip/board/Ball.h"
#include "events/spacetrip/board/Slingshot.h"
#include "events/spacetrip/board/SpaceTripDataManager.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "events/spacetrip/board/SpaceTripProgressContainer.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/ConversionDialogBase.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "mainscene/settings/SettingsDialog.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/collection/CollectionGame.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tools/live/GameServer.h"
#include "ui/input/InputListener.h"

namespace game {
namespace {
SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}
// The targets add up: the first step is reached at 3 points and the second at 3 + 900 = 903, where
// the trip ends. Reward type 2 shows up as coins in the tests below. Balls left after the last
// step bring 7, however many they are, as the only entry begins at 0.
constexpr const char* TripData = R"({"segments": [{"steps": [
    {"target": 3, "rewards": [{"reward_type": 2, "amount": 10}]},
    {"target": 900, "rewards": [{"reward_type": 2, "amount": 500}]}],
  "extra_ball_rewards": {"steps_finished": [{"min_ball_count": 0, "rewards": [{"reward_type": 2, "amount": 7}]}]}}]})";

TEST(SpaceTripBoard, EveryBallLands) {
  // Replaces the claim by a record, so a landed shot leaves exactly one entry and pays nothing.
  struct Landings final : SpaceTripSimulationDataManager {
    void SetTotalProgressAndClaimSteps(const SpaceTripShot& shot) override { Fields.push_back(shot.BucketMultiplier); }
    std::vector<int> Fields;
  };
  HeadlessGame game({.Level = 30});
  auto& dialog = DialogService::Instance().CreateDialog<SpaceTripGameDialog>("SpaceTrip/SpaceTripGameDialog");
  auto landings = std::make_unique<Landings>();
  // Taken before the manager is moved into the dialog. The move hands over the pointer and not the
  // object, so the reference stays valid while the manager lives.
  const auto& fields = landings->Fields;
  dialog.Initialize(std::move(landings));
  dialog.Show();
  auto& board = *dialog.Object().GetInTree<SpaceTripGameController>();
  constexpr int shots = 12;
  for (int i = 0; i < shots; ++i) {
    game.Run(0.7);
    // Spreads the pulls evenly with both ends included: shot 0 does not pull at all, shot 11 pulls
    // by 11 / 11 of the maximum. This is why it divides by shots - 1.
    board.ShootBall(Slingshot::MaxPullAmount * float(i) / (shots - 1));
    EXPECT_TRUE(board.IsPlaying());
    game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  }
  // A ball that gets stuck would leave an entry too few, and one that counts twice an entry too
  // many.
  EXPECT_EQ(fields.size(), size_t(shots));
}

TEST(SpaceTripBoard, ABallKeepsUpWithTheClockOnASlowPhone) {
  HeadlessGame game({.Level = 30});
  // Measures how far a fully pulled ball has risen after 0.3 s made of frames of the given length.
  // A new dialog is opened for each call and closed again, so the second measurement starts from a
  // fresh board.
  const auto heightAfter = [&](double frame) {
    auto& dialog = DialogService::Instance().CreateDialog<SpaceTripGameDialog>("SpaceTrip/SpaceTripGameDialog");
    dialog.Initialize(std::make_unique<SpaceTripSimulationDataManager>());
    dialog.Show();
    game.Run(1);
    auto& board = *dialog.Object().GetInTree<SpaceTripGameController>();
    const SceneObject& ball = board.Object().GetInTree<Ball>()->Object();
    const float start = ball.Position().y;
    board.ShootBall(Slingshot::MaxPullAmount);
    // Both frame lengths must cover the same time: 0.1 gives 3 frames and 0.02 gives 15, which is
    // 0.3 s each. The bound lies a little below 0.3, so that a rounding error in the sum cannot
    // add or drop a frame.
    for (double time = 0; time < 0.29; time += frame) game.Frame(frame);
    const float height = ball.Position().y - start;
    // The ball is still in the air here, which the last check of this test needs.
    DialogService::Instance().CloseAllDialogsSilent();
    game.Run(1);
    return height;
  };
  EXPECT_NEAR(heightAfter(0.1), heightAfter(0.02), 1);
  // Compared with a freshly made Rules2D, so a step limit that the board changes for its balls
  // must not outlive the board.
  EXPECT_EQ(Physics2D::Instance().Rules().MostSteps, Rules2D().MostSteps) << "also where a ball was still flying";
}

TEST(SpaceTripBoard, TheClockHidesNoTextBelowANotch) {
  HeadlessGame game({.Level = 30});
  auto& dialog = DialogService::Instance().CreateDialog<SpaceTripGameDialog>("SpaceTrip/SpaceTripGameDialog");
  dialog.Initialize(std::make_unique<SpaceTripSimulationDataManager>());
  dialog.Show();
  // Looks the object up and measures it anew on each call, as the layout moves with the screen
  // size.
  const auto boundsOf = [&](const char* path) { return dialog.Object().Find(path)->Get<Renderer>()->WorldBounds(); };
  const struct {
    int Width, Height, Notch;
  } screens[] = {{540, 960, 0}, {430, 932, 59}, {900, 1000, 60}};
  for (const auto& [width, height, notch] : screens) {
    Screen::Instance().SetSize(width, height);
    // The notch takes its height from the safe area only: 932 with a notch of 59 leaves 873, while
    // the screen itself stays 932 high.
    Screen::Instance().SetSafeArea({0, 0, float(width), float(height - notch)});
    game.Run(0.1);
    const Bounds clock = boundsOf("Content/Timer"), stage = boundsOf("Content/Board/Progress/Stage");
    // Either is enough: the clock stands wholly above the stage text or wholly to the left of it.
    EXPECT_TRUE(clock.Min.y > stage.Max.y || clock.Max.x < stage.Min.x) << width << " x " << height;
    EXPECT_LT(clock.Max.y, CameraService::Instance().GetTopPosition(true) + 0.01f) << width << " x " << height;
  }
}

TEST(SpaceTripBoard, LeadsFromTheFirstSightToTheFirstReward) {
  // Declared before the game, which takes its settings, and therefore also destroyed after it.
  GameServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  pb::GetSpaceTripInfoResponseMessage info;
  info.set_status(2);  // has not joined
  server.Reply(pb::GET_SPACE_TRIP_INFO_MSG, info);
  pb::JoinSpaceTripResponseMessage joined;
  joined.mutable_metadata()->set_eventid(41);
  joined.mutable_metadata()->set_ballcount(9);
  server.Reply(pb::JOIN_SPACE_TRIP_MSG, joined);
  // The replies are in place before the event arrives, so both the question for the player's state
  // and the later join find an answer.
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData, .IsShown = false}.Arrive();
  const auto tile = [] { return MenuDisplayService::Instance().FindDisplay(DisplayType::SpaceTrip); };
  // The tile may not exist yet while the menu is being built, so the pointer is tested before it
  // is used.
  game.RunUntil([&] { return tile() && tile()->Active() && Trip().IsPlaying(); }, 10);

  game.Tap(tile()->Object());
  ASSERT_TRUE(game.TopDialog<SpaceTripJoinDialog>());
  game.Run(1);
  game.PressBack();  // joins, as both buttons do
  game.RunUntil([&] { return game.TopDialog<SpaceTripGameDialog>(); }, 3);
  auto& board = *game.TopDialog<SpaceTripGameDialog>()->Object().GetInTree<SpaceTripGameController>();
  const int owned = InventoryService::Instance().Coins();
  // Stops at the first claimed step, and after nine shots at the latest, because the server has
  // granted nine balls.
  for (int shot = 0; Trip().LastClaimedStep() == 0 && shot < 9; ++shot) {
    game.Run(1);
    Finger{game}.Fling(board.SlingshotButton().Position(), {0, -0.17f}, 10);
    game.Run(0.1);
    EXPECT_TRUE(board.IsPlaying());
    // The ball is paid for when it is shot and not when it lands: during shot 0 the count is
    // already 9 - 1 = 8.
    EXPECT_EQ(Trip().CurrentBallCount(), 8 - shot);
    game.PressBack();
    EXPECT_TRUE(game.TopDialog<SpaceTripGameDialog>()) << "nobody leaves while a ball flies";
    game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  }
  // The first step pays 10 and needs just 3 points. The coins are owned as soon as the board
  // stops, before any reward dialog has shown them.
  EXPECT_EQ(InventoryService::Instance().Coins(), owned + 10);
  // The progress display still moves after the landing, so the test lets it finish before it
  // closes the dialog.
  game.RunUntil([&] { return !board.Progress().IsBusy(); }, 5);
  game.Run(1);
  game.TapInDialog("Content/Close");
  game.RunUntil([&] { return game.TopDialog<RewardDialogBase>(); }, 2);
  game.Run(2);
  game.TapInDialog("Touch");
  game.Run(5);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

// Needs the game dialog to be on top, as the result of TopDialog is dereferenced at once. The
// reference must not be used after that dialog has closed.
SpaceTripGameController& Board() {
  return *HeadlessGame::TopDialog<SpaceTripGameDialog>()->Object().GetInTree<SpaceTripGameController>();
}
// A player who takes part, with some balls.
void Join(SpaceTripMetaEntity meta) {
  // The row must carry the id of the event that arrives, and it is stored first, so that the event
  // finds a player who has already joined.
  meta.Id = 41;
  SpaceTripMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<SpaceTripMetaEntity>(meta));
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData}.Arrive();
}

TEST(SpaceTripBoard, NoTileLeadsToAFinishedTrip) {
  HeadlessGame game({.Level = 30});
  const auto hasTile = [] {
    const auto* tile = MenuDisplayService::Instance().FindDisplay(DisplayType::SpaceTrip);
    return tile && tile->Active();
  };
  Join({.BallCount = 5});
  // Three hours outlast the event, so it ends by the clock with five balls left.
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(3));
  game.Run(1);
  Trip().ClaimExtraBallReward();
  // The claim alone does not remove the tile from the open menu. It goes when the main scene is
  // opened anew, as the last check shows.
  EXPECT_TRUE(hasTile());
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_FALSE(hasTile());
}

TEST(SpaceTripBoard, ExplainsItselfOnTheFirstTrip) {
  HeadlessGame game({.Level = 30});
  Join({.BallCount = 9, .IsFirstEventInLifetime = true});
  SpaceTripGameDialog::Open();
  game.Run(2);
  game.PressBack();
  // Fetched after the back press, because Board() needs the game dialog on top.
  auto& board = Board();
  board.ShootBall(1);
  game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  // The lesson may hold its lock longer than the ball flies, and a tap would be lost until it lets
  // go.
  game.RunUntil([] { return !InputListener::Instance().IsLocked(); }, 10);
  game.Run(0.5);
  game.Tap(board.Progress().Object());
  // The tap on the progress has opened a second dialog above the game dialog.
  game.RunUntil([] { return game::DialogService::Instance().DialogCount() == 2; }, 2);
  game.Run(1);
  game.TapInDialog("Content/Close");
  // Six taps within 1.5 s come too early for the lesson to go on. The multiplier bar must still be
  // there afterwards, and a single tap a second later is the one that counts.
  for (int tap = 0; tap < 6; ++tap) {
    game.Run(0.25);
    game.Tap(Vec3(0));
  }
  EXPECT_TRUE(game.Root().GetInTree<SpaceTripMultiplierBar>()) << "impatient taps skip nothing";
  game.Run(1);
  game.Tap(Vec3(0));  // anywhere
  game.Run(2.5);
  game.Tap(board.MultiplierButton());
  EXPECT_EQ(board.CurrentBallMultiplier(), 5);
  game.Run(1);
  EXPECT_FALSE(InputListener::Instance().IsLocked());
  game.PressBack();
  game.Run(0.1);
  // The same back press would be refused if the lesson still held the board.
  EXPECT_FALSE(game.TopDialog<SpaceTripGameDialog>()) << "the lesson is over";
}

// The lesson locks all touches until the ball has landed, and the ball stands still below another dialog.
TEST(SpaceTripBoard, LetsGoOfWhomAnotherDialogCallsAway) {
  HeadlessGame game({.Level = 30});
  Join({.BallCount = 9, .IsFirstEventInLifetime = true});
  SpaceTripGameDialog::Open();
  game.Run(2);
  auto& board = Board();
  board.ShootBall(1);
  game.Run(1);
  // Makes sure that the settings really open in the middle of the lesson; without the lock the
  // test would prove nothing.
  EXPECT_TRUE(InputListener::Instance().IsLocked());
  SettingsDialog::Open();
  game.Run(1);
  game.PressBack();
  game.Frame();
  // The rest needs the board on top again, since its ball stands still below another dialog.
  ASSERT_TRUE(game.TopDialog<SpaceTripGameDialog>());
  game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  EXPECT_FALSE(board.IsPlaying());
}

TEST(SpaceTripBoard, EndsWithFireworksAndAllRewards) {
  HeadlessGame game({.Level = 30});
  // One point short of the end at 903, with the first step already claimed, so a single scoring
  // shot completes the trip.
  Join({.TotalProgress = 902, .BallCount = 400, .LastClaimedStep = 1, .HasSeenInfoDialog = true});
  // Set before the dialog opens, so that the board starts with this multiplier.
  Trip().LastSetBallMultiplierIndex = 2;
  SpaceTripGameDialog::Open();
  const int owned = InventoryService::Instance().Coins();
  auto& board = Board();
  for (int shot = 0; !Trip().IsAllStepsCompleted() && shot < 9; ++shot) {
    game.Run(1);
    board.ShootBall(1.5f);
    game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  }
  // 500 for the second step and 7 for the remaining balls. The 10 of the first step must not come
  // again.
  EXPECT_EQ(InventoryService::Instance().Coins(), owned + 500 + 7) << "and for the balls that were left";
  game.RunUntil([&] { return game.TopDialog<SpaceTripWinDialog>(); }, 6);
  game.Run(3);
  game.Tap(Vec3(0));
  game.RunUntil([&] { return game.TopDialog<RewardDialogBase>(); }, 2);
  game.Run(2);
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData, .Id = 42}.Arrive();  // waits for the end of event 41
  game.TapInDialog("Touch");
  game.RunUntil([&] { return game.TopDialog<ConversionDialogBase>(); }, 8);
  game.Run(4);
  game.TapInDialog("Touch");
  game.Run(6);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  // Once the dialogs are through, no coins may be held back from the counter.
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), 0);
}

TEST(SpaceTripBoard, ACardPackForTheLastBallsIsOpened) {
  CollectionGame game;
  Join({.TotalProgress = 903, .BallCount = 5, .LastClaimedStep = 2});
  // Arrives for the same event and replaces its data: the balls that are left now bring a card
  // pack instead of coins.
  LiveEvent{.Type = EventType::SpaceTrip, .Data = R"({"segments": [{"steps": [
      {"target": 903, "rewards": [{"reward_type": 2, "amount": 10}]}], "extra_ball_rewards": {
      "steps_finished": [{"min_ball_count": 0, "rewards": [{"reward_type": 2003, "amount": 1}]}]}}]})"}
      .Arrive();
  Trip().ClaimExtraBallReward();
  // The claim must come first, as this shows what has been granted since step 2. Both steps were
  // claimed before, so what remains is the pack.
  SpaceTripRewards::ShowSince(2);
  game.Run(4);
  ASSERT_TRUE(game.TopDialog<ConversionDialogBase>());
  game.TapInDialog("Touch");
  game.RunUntil([&] { return game.Root().GetAllInTree<CardRewardView>().size() == 3; }, 10);
}

TEST(SpaceTripBoard, ABallFliesOnWhenItsEventEndsAndTheNextOneArrives) {
  HeadlessGame game({.Level = 30});
  Join({.BallCount = 1, .HasSeenInfoDialog = true});
  // The same event once more, now with one second left, so that it ends during the flight.
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData, .SecondsLeft = 1}.Arrive();
  SpaceTripGameDialog::Open();
  auto& board = Board();
  board.ShootBall(1);
  game.Run(2.1);
  ASSERT_TRUE(board.IsPlaying());
  // The next event is there while the ball of event 41 still flies. It must neither stop the ball
  // nor take its points.
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData, .Id = 42}.Arrive();
  game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  EXPECT_GT(Trip().CurrentTotalProgress(), 0);
  game.RunUntil([&] { return !board.Progress().IsBusy(); }, 5);
  game.PressBack();
  game.Run(1);
  // The change to event 42 happens here, when the main scene starts, and not while the board is in
  // use.
  Trip().OnMainSceneInitialize();
  EXPECT_EQ(Trip().CurrentEventId(), 42);
}

TEST(SpaceTripBoard, WhoCouldNotJoinIsAskedAgain) {
  HeadlessGame game({.Level = 30});
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData}.Arrive();
  Trip().OnNotJoined();  // and no answer comes to what he sends
  const auto tile = [] { return MenuDisplayService::Instance().FindDisplay(DisplayType::SpaceTrip); };
  game.RunUntil([&] { return tile() && tile()->Active(); }, 10);
  // Two plain attempts show that a failed one leaves nothing behind that blocks the next. In the
  // third, another dialog covers the join dialog while it waits, and it must still go away.
  for (const bool isCovered : {false, false, true}) {
    game.Tap(tile()->Object());
    ASSERT_TRUE(game.TopDialog<SpaceTripJoinDialog>());
    game.TapInDialog("Content/Join");
    if (isCovered) {
      DialogService::Instance().OpenDialog<TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog");
      game.Run(1);
      DialogService::Instance().CloseCurrentDialog(true);
    }
    game.Run(4);
    EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  }
}

// The server has refused what the player did: what he sees is wrong, so the board closes, and no lock stays.
TEST(SpaceTripBoard, ClosesWhenTheServerKnowsBetter) {
  HeadlessGame game({.Level = 30});
  Join({.BallCount = 9, .IsFirstEventInLifetime = true});
  SpaceTripGameDialog::Open();
  game.Run(0.3);
  // The lesson must already hold its lock, or the last check would pass without anything being
  // released.
  EXPECT_TRUE(InputListener::Instance().IsLocked());
  // Raised directly, in place of a server answer that has corrected the player's record.
  Trip().OnSyncedInfoReceived();
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_FALSE(InputListener::Instance().IsLocked());
}
}  // namespace
}  // namespace game
