#include "events/treasurecave/TreasureCaveDialogs.h"

#include <TreasureCave/treasureCaveInfoMeta.pb.h>
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCaveInfoDialog.h"
#include "events/treasurecave/TreasureCaveJoinDialog.h"
#include "events/treasurecave/TreasureCaveOpponentSearchDialog.h"
#include "events/treasurecave/TreasureCaveRewardClaimDialog.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/dialogs/LevelWonDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/UserService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/LiveEvent.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
TreasureCaveEventService& Cave() {
  return TreasureCaveEventService::Instance();
}

// A short level, which the player enters on his way through the cave.
class LevelInTheCave : public testing::Test {
 protected:
  LevelInTheCave() : game({.Level = 45}) {
    LiveEvent{.Type = EventType::TreasureCave,
              .Data = R"({"step_count": 7, "level_difficulty_multipliers": [1,2,3,4,5,6],
                  "step_elimination_multipliers": [1,1,1,1,1,1,1], "reward_data": {"reward_type": 2, "amount": 10000}})"}
        .Arrive();
    pb::TreasureCaveInfoMeta info;
    info.set_eventid(41);
    Cave().OnJoinSuccessReceived(info, 1);
    info.set_isonchallenge(true);
    info.set_challengeendtime(TimeService::Instance().CurrentTimeInSeconds() + 3600);
    Cave().OnJoinChallengeSuccessReceived(info, 2);
    EXPECT_TRUE(LevelDataService::Instance().TryReloadCurrentLevelIfRequired());  // what the event has asked for
    LevelGame::Load({.Goals = {{'a', 3}}, .Others = {}});
    SceneManager::Instance().OpenGameplayScene();
    game.RunUntilSceneIsOpen();
    game.Run(2);
  }
  HeadlessGame game;
};

TEST_F(LevelInTheCave, ShowsTheWayAfterItIsWon) {
  for (int i = 0; i < 3; ++i) {
    game.Tap(LevelGame::FindInSight('a')->Object().Position());
    game.Run(0.3);
  }
  game.RunUntil([&] { return game.TopDialog<LevelWonDialog>(); }, 15);
  game.Run(1);
  game.PressBack();
  game.Run(0.1);
  ASSERT_TRUE(game.TopDialog<TreasureCaveInfoDialog>());
  EXPECT_EQ(game.TextInDialog("View/Counters/Steps/Text"), "0/7");
  game.PressBack();
  EXPECT_TRUE(game.TopDialog<TreasureCaveInfoDialog>()) << "until the player has moved";
  game.Run(4);
  EXPECT_EQ(game.TextInDialog("View/Counters/Steps/Text"), "1/7");
  EXPECT_EQ(game.TextInDialog("View/Counters/Players/Text"), fmt::format("{}/100", Cave().GetPlayerCount(1)));
  game.Tap(Vec3(0));
  game.RunUntilSceneIsOpen();
  EXPECT_TRUE(MainSceneUI::Find());
}

TEST_F(LevelInTheCave, ThrowsHimOutWhenItIsLost) {
  GameManager::Instance().Quit();
  game.Run(0.1);
  ASSERT_TRUE(game.TopDialog<TreasureCaveInfoDialog>());
  EXPECT_EQ(Cave().GetState(), TreasureCaveEventState::WaitingForStart) << "he may try again";
  game.Run(5);
  game.PressBack();
  game.Run(0.1);
  EXPECT_TRUE(game.TopDialog<LevelLostDialog>());
}
}  // namespace
}  // namespace game
