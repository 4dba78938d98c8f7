#include <gmock/gmock.h>
#include <pingRequestMessage.pb.h>
#include <pingResponseMessage.pb.h>
#include <sendLogsMessage.pb.h>

#include "backend/BackendService.h"
#include "backend/GameBackendService.h"
#include "backend/commands/SendLogsCommand.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/Logger.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"
#include "tools/live/GameServer.h"
#include "ui/dialogs/DialogService.h"

using namespace game;

namespace {
struct PingTest : testing::Test {
  // Sends a ping, and answers it as a server whose clock is `behind` seconds behind the device's.
  void Ping(const pb::PingResponseMessage& answer, int64_t behind = 0) {
    auto complete = answer;
    complete.set_secondssinceepoch(TimeUtils::CurrentUtcTimeInSeconds() - behind);
    Server.Reply(pb::PING_MSG, complete);
    GameBackendService::Instance().Ping();
    Game.Run(0.05);
  }
  static pb::PingResponseMessage WithClockCheck(const std::string& value) {
    pb::PingResponseMessage answer;
    for (const std::string& each : {value, std::string("false")}) {
      auto& entry = *answer.mutable_remoteconfigdata()->add_remoteconfigdatumlist();
      entry.set_key("featureFlagTimeHackProtection");
      entry.set_value(each);
    }
    return answer;
  }

  GameServer Server;
  HeadlessGame Game{{.Level = 12, .Files = Server.Settings()}};
};

TEST_F(PingTest, BringsTheNews) {
  auto& player = UserPropertiesDao::Instance();
  pb::PingResponseMessage answer;
  answer.set_nickname("Kim");
  answer.set_adseen(true);
  answer.set_thirdpartysharingdisabled(true);
  answer.mutable_locationdata()->set_isocode("US");
  answer.mutable_locationdata()->set_isosubcode("CA");
  player.LastTosAcceptId.Set(3);
  Ping(answer);
  EXPECT_EQ(Server.Said<pb::PingRequestMessage>(pb::PING_MSG).lastknowntosacceptid(), 3);
  EXPECT_EQ(player.Nickname(), "Kim");
  EXPECT_TRUE(player.AdSeen());
  EXPECT_TRUE(player.IsThirdPartySharingDisabledByBackend());
  EXPECT_EQ(GeneralDao::Instance().Location()->IsoCodeWithSubCode(), "USCA");
  EXPECT_FALSE(GeneralDao::Instance().IsServerTimeDifferenceValueExist()) << "nobody asked for it";

  const std::string deviceId = player.DeviceId();
  answer.Clear();
  answer.set_command(2);
  Ping(answer);
  EXPECT_EQ(player.Nickname(), "Kim");
  EXPECT_FALSE(player.AdSeen());
  EXPECT_EQ(player.DeviceId(), deviceId);

  answer.set_nickname("<!Clear>");
  answer.set_command(4);
  Ping(answer);
  EXPECT_EQ(player.Nickname(), "");
  EXPECT_NE(player.DeviceId(), deviceId);
}

TEST_F(PingTest, WhoMovesTheClockLosesHisLives) {
  Ping(WithClockCheck("True"), 1000);
  Ping(WithClockCheck(" true"), 1120);
  InventoryService::Instance().AddItemAmount(InventoryType::UnlimitedLife, 600);
  Game.Run(1);
  const auto timesTold = [&] { return Server.Known().Said[pb::SYNC_INVENTORY_MSG].Times; };
  const int before = timesTold();
  Server.Requests();
  EXPECT_FALSE(SceneManager::Instance().SceneChangeInProgress());

  auto answer = WithClockCheck("true");
  answer.set_nickname("Kim");
  answer.set_adseen(true);
  Ping(answer, 1241);
  EXPECT_TRUE(SceneManager::Instance().SceneChangeInProgress());
  EXPECT_EQ(UserPropertiesDao::Instance().Nickname(), "");
  EXPECT_TRUE(UserPropertiesDao::Instance().AdSeen());
  Game.RunUntilSceneIsOpen();
  Game.Run(1);
  EXPECT_TRUE(DialogService::Instance().IsDialogWithTypeActive<TimeHackWarningDialog>());
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 0);
  EXPECT_EQ(timesTold(), before) << "he may have played on another phone since";
}

// The ping and a full sync travel together, since another phone has played meanwhile, and the clock was moved.
TEST_F(PingTest, AMovedClockAndAnotherPhoneChangeNothingTwice) {
  Ping(WithClockCheck("true"));
  Game.Run(1);
  Server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_coins(90); });
  auto answer = WithClockCheck("true");
  answer.set_secondssinceepoch(TimeUtils::CurrentUtcTimeInSeconds() - 1000);
  Server.Reply(pb::PING_MSG, answer);
  GameBackendService::Instance().IsPingNeeded = true;
  GameBackendService::Instance().RequestFullSync();
  Game.Run(5);
  EXPECT_EQ(InventoryService::Instance().Coins(), 90);
}

TEST_F(PingTest, AClockThatWasMovedBeforeTheStartLeavesFreeBoostersAlone) {
  Ping(WithClockCheck("true"));
  constexpr int twoDays = 172'800;
  InventoryService::Instance().AddItemAmount(InventoryType::UnlimitedTimeBooster, twoDays);
  Game.Run(1);
  int64_t ahead = 0;
  for (const int hours : {24, -120}) {
    ahead += hours * 3600;
    Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(hours));
    auto answer = WithClockCheck("true");
    answer.set_secondssinceepoch(TimeUtils::CurrentUtcTimeInSeconds() - ahead);
    Server.Reply(pb::PING_MSG, answer);
    ScopeManager::Instance().WaitAndRestart();
    Game.RunUntil([] { return HeadlessGame::TopDialog<TimeHackWarningDialog>(); });
    const auto boosters = InventoryService::Instance().GetItemData(InventoryType::UnlimitedTimeBooster);
    EXPECT_NEAR(double(boosters.GetRemainingTime()), twoDays, 60) << "moved by " << hours << " hours";
    Game.TapInDialog("Content/Continue");
  }
}

TEST_F(PingTest, AnAnswerWithoutATimeSaysNothingOfTheClock) {
  Ping(WithClockCheck("true"), 10);
  Ping(WithClockCheck("true"), TimeUtils::CurrentUtcTimeInSeconds());
  EXPECT_EQ(GeneralDao::Instance().ServerTimeDifference(), 10);
  Game.ExpectError("Failed to parse time hack protection flag");
  Ping(WithClockCheck("yes"), 5000);
  EXPECT_EQ(GeneralDao::Instance().ServerTimeDifference(), 10);
}

TEST_F(PingTest, IsTriedTwiceAndThenOwed) {
  Server.Requests();
  for (int i = 0; i < 2; ++i) {
    Game.ExpectError("Command response failed!");
    Game.ExpectError("Command failed: PingMsg");
  }
  Server.Next({.Status = 503}, 2);
  GameBackendService::Instance().Ping();
  Game.Run(0.1);
  EXPECT_EQ(Server.Requests().size(), 2u);
  EXPECT_TRUE(GameBackendService::Instance().IsPingNeeded);

  // The first change of the inventory sends the ping instead, and is sent itself when that was answered.
  auto& inventory = InventoryService::Instance();
  inventory.AddItemAmount(InventoryType::Coin, 1);
  Game.Run(0.1);
  inventory.AddItemAmount(InventoryType::Coin, 1);
  Game.Run(0.1);
  std::vector<int> types;
  for (const auto& request : Server.Requests()) types.insert(types.end(), request.Types.begin(), request.Types.end());
  EXPECT_EQ(types, (std::vector<int>{pb::PING_MSG, pb::SYNC_INVENTORY_MSG, pb::SYNC_INVENTORY_MSG}));
}

TEST_F(PingTest, DoesNotPileUpOnASilentLine) {
  Game.IgnoreErrors();
  Server.Next({.Seconds = 60}, 100);
  GameBackendService::Instance().IsPingNeeded = true;
  for (int i = 0; i < 10; ++i) {
    InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
    Game.Run(1);
  }
  EXPECT_EQ(BackendService::Instance().GetMessageQueue().size(), 1u);
}

TEST(Logs, ReachTheServerThatAsksForThem) {
  const FreshFolder data;
  const Logger logger(data);
  GameServer server;
  pb::PingResponseMessage answer;
  answer.set_command(1);
  server.Reply(pb::PING_MSG, answer);
  HeadlessGame game({.Level = 12, .Data = data, .Files = server.Settings()});
  const auto logs = server.Said<pb::SendLogsMessage>(pb::SEND_LOGS_MSG);
  EXPECT_THAT(logs.filename(), testing::MatchesRegex("..-..-.._..:..:..\\.zip"));
  EXPECT_THAT(logs.data(), testing::StartsWith("PK"));
  GameBackendService::Instance().Send(std::make_shared<SendLogsCommand>("letter.zip", "", [] { Say("arrived"); }));
  game.Run(0.5);
  EXPECT_THAT(Told(), testing::ElementsAre("arrived"));
}
}  // namespace
