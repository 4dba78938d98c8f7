#include <getSpaceTripInfoResponseMessage.pb.h>
#include <gtest/gtest.h>
#include <joinSpaceTripResponseMessage.pb.h>

#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/spacetrip/SpaceTripJoinDialog.h"
#include "events/spacetrip/board/Slingshot.h"
#include "events/spacetrip/board/SpaceTripDataManager.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "events/spacetrip/board/SpaceTripProgressContainer.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/InventoryService.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}
constexpr const char* TripData = R"({"segments": [{"steps": [
    {"target": 3, "rewards": [{"reward_type": 2, "amount": 10}]},
    {"target": 900, "rewards": [{"reward_type": 2, "amount": 500}]}]}]})";

TEST(SpaceTripBoard, EveryBallLands) {
  struct Landings final : SpaceTripSimulationDataManager {
    void SetTotalProgressAndClaimSteps(const SpaceTripShot& shot) override { Fields.push_back(shot.BucketMultiplier); }
    std::vector<int> Fields;
  };
  HeadlessGame game({.Level = 30});
  auto& dialog = DialogService::Instance().CreateDialog<SpaceTripGameDialog>("SpaceTrip/SpaceTripGameDialog");
  auto landings = std::make_unique<Landings>();
  const auto& fields = landings->Fields;
  dialog.Initialize(std::move(landings));
  dialog.Show();
  auto& board = *dialog.Object().GetInTree<SpaceTripGameController>();
  constexpr int shots = 12;
  for (int i = 0; i < shots; ++i) {
    game.Run(0.7);
    board.ShootBall(Slingshot::MaxPullAmount * float(i) / (shots - 1));
    EXPECT_TRUE(board.IsPlaying());
    game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  }
  EXPECT_EQ(fields.size(), size_t(shots));
}

TEST(SpaceTripBoard, LeadsFromTheFirstSightToTheFirstReward) {
  GameServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  pb::GetSpaceTripInfoResponseMessage info;
  info.set_status(2);  // has not joined
  server.Reply(pb::GET_SPACE_TRIP_INFO_MSG, info);
  pb::JoinSpaceTripResponseMessage joined;
  joined.mutable_metadata()->set_eventid(41);
  joined.mutable_metadata()->set_ballcount(9);
  server.Reply(pb::JOIN_SPACE_TRIP_MSG, joined);
  LiveEvent{.Type = EventType::SpaceTrip, .Data = TripData, .IsShown = false}.Arrive();
  const auto tile = [] { return MenuDisplayService::Instance().FindDisplay(DisplayType::SpaceTrip); };
  game.RunUntil([&] { return tile() && tile()->Active() && Trip().IsPlaying(); }, 10);

  game.Tap(tile()->Object());
  ASSERT_TRUE(game.TopDialog<SpaceTripJoinDialog>());
  game.TapInDialog("Content/Join");
  game.RunUntil([&] { return game.TopDialog<SpaceTripGameDialog>(); }, 3);
  auto& board = *game.TopDialog<SpaceTripGameDialog>()->Object().GetInTree<SpaceTripGameController>();
  const int owned = InventoryService::Instance().Coins();
  for (int shot = 0; Trip().LastClaimedStep() == 0 && shot < 9; ++shot) {
    game.Run(1);
    Finger{game}.Fling(board.SlingshotButton().Position(), {0, -0.17f}, 10);
    game.Run(0.1);
    EXPECT_TRUE(board.IsPlaying());
    EXPECT_EQ(Trip().CurrentBallCount(), 8 - shot);
    game.PressBack();
    EXPECT_TRUE(game.TopDialog<SpaceTripGameDialog>()) << "nobody leaves while a ball flies";
    game.RunUntil([&] { return !board.IsPlaying(); }, 35);
  }
  EXPECT_EQ(InventoryService::Instance().Coins(), owned + 10);
  game.RunUntil([&] { return !board.Progress().IsBusy(); }, 5);
  game.Run(1);
  game.TapInDialog("Content/Close");
  game.RunUntil([&] { return game.TopDialog<RewardDialogBase>(); }, 2);
  game.Run(2);
  game.TapInDialog("Touch");
  game.Run(5);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
