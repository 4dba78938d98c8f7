#include "backend/GameBackendService.h"

#include <gmock/gmock.h>
#include <loginResponseMessage.pb.h>
#include <syncFullMessage.pb.h>
#include <syncFullResponseMessage.pb.h>
#include <syncInventoryMessage.pb.h>

#include "backend/commands/SyncTosAcceptedTimeCommand.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "player/InventoryService.h"
#include "social/account/ConsentUtils.h"
#include "tests/backend/BackendWorld.h"
#include "tests/support/Kills.h"

using namespace game;
using testing::ElementsAre;

namespace {
constexpr int Question = pb::GET_TEAM_INFO_MSG, Report = pb::SYNC_TOS_ACCEPTED_TIME_MSG;

GameBackendService& Backend() {
  return GameBackendService::Instance();
}

// A player whom the server does not know yet.
struct Newcomer : BackendWorld {
  Newcomer() : BackendWorld(0) { ConsentUtils::OnConsentAccepted(); }
  void AcceptLogin() {
    pb::LoginResponseMessage login;
    login.mutable_user()->set_userid(1001);
    login.mutable_user()->set_token("t1");
    auto response = FakeServer::ReplyTo(Server().Waiting.front().Request);
    response.mutable_messages(0)->set_data(login.SerializeAsString());
    Server().Answer(response);
  }
  void Refuse() { Server().End({}); }
};

TEST(GameBackendService, CommandsWaitForTheLogin) {
  Newcomer world;
  std::string ends;
  Backend().Send(std::make_shared<SyncTosAcceptedTimeCommand>(3, 1));
  Backend().Send(std::make_shared<AskTeam>(ends));
  EXPECT_THAT(world.Server().Heard, ElementsAre(ElementsAre(pb::LOGIN_MSG)));
  world.AcceptLogin();
  world.Run(1.1);
  EXPECT_EQ(world.Server().Waiting.front().Request.user().userid(), 1001);
  EXPECT_EQ(world.Server().Waiting.front().Request.user().token(), "t1");
  world.AnswerAll();
  EXPECT_THAT(world.Server().Heard,
              ElementsAre(ElementsAre(pb::LOGIN_MSG), ElementsAre(Report), ElementsAre(Question)));
  EXPECT_EQ(ends, "answered ");
}

// The server recognises a player who has data of his own on this device, so the game leaves the guest's file.
TEST(GameBackendService, WhatWaitsIsStoredForWhoLogsIn) {
  Newcomer world;
  DatabaseHelperService::Instance().OpenUserDatabase(1001);
  DatabaseHelperService::Instance().OpenUserDatabase(0);
  Backend().Send(std::make_shared<SyncTosAcceptedTimeCommand>(3, 1));
  world.AcceptLogin();
  EXPECT_TRUE(PriorityCommandMetaDao::Instance().GetAllEntries().empty());
  world.Run(1.1);
  EXPECT_EQ(PriorityCommandMetaDao::Instance().GetAllEntries().size(), 1u);
  world.AnswerAll();
  EXPECT_TRUE(PriorityCommandMetaDao::Instance().GetAllEntries().empty());
}

TEST(GameBackendService, ManyChangesOfThePurseAreToldAtOnce) {
  Newcomer world;
  const auto win = [&](bool isInOneFrame) {
    for (int i = 0; i < 20; ++i) {
      InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
      if (!isInOneFrame) world.Frame();
    }
  };
  const auto expectAllTold = [&] {
    pb::SyncInventoryMessage message;
    message.ParseFromString(world.Server().Waiting.front().Request.messages(0).data());
    EXPECT_EQ(message.inventory().coins(), InventoryService::Instance().Coins());
    world.AnswerAll();
  };
  win(false);
  world.AcceptLogin();
  world.Run(1.1);
  expectAllTold();
  win(true);
  world.Frame();
  expectAllTold();
  EXPECT_THAT(world.Server().Heard, ElementsAre(ElementsAre(pb::LOGIN_MSG), ElementsAre(pb::SYNC_INVENTORY_MSG),
                                                ElementsAre(pb::SYNC_INVENTORY_MSG)));
}

TEST(GameBackendService, AServerThatRefusesThePurseIsAskedLessAndLess) {
  BackendWorld world;
  world.IgnoreErrors();
  const auto refuse = [&world](int seconds) {
    int refused = 0;
    for (; seconds > 0; --seconds) {
      world.Frame(1);
      for (; !world.Server().Waiting.empty(); ++refused) world.Server().Answer("", 503);
    }
    return refused;
  };
  const auto win = [] { InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1); };
  win();
  EXPECT_THAT(refuse(1000), testing::AllOf(testing::Ge(11), testing::Le(18))) << "every 80 seconds or so";
  DeskDevice::Instance().SetNetwork(Reachability::None);
  EXPECT_EQ(refuse(300), 0);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  win();
  world.Frame();
  world.AnswerAll();
  win();
  EXPECT_EQ(refuse(50), 2) << "after a success it begins with 30 seconds again";
}

TEST(GameBackendService, ALoginIsTriedOnceAMinute) {
  Newcomer world;
  std::string ends;
  Backend().Send(std::make_shared<AskTeam>(ends));
  world.Refuse();
  world.Run(30);
  Backend().ClearActiveCommands();  // does not end a command that waits for the login
  Backend().Send(std::make_shared<AskTeam>(ends));
  world.Run(29);
  EXPECT_EQ(world.Server().Heard.size(), 1u);
  world.Run(2);
  EXPECT_EQ(world.Server().Heard.size(), 2u);
  world.AcceptLogin();
  Backend().ClearActiveCommands();  // before the waiting commands are sent
  world.AnswerAll();
  EXPECT_EQ(ends, "answered answered ");
}

TEST(GameBackendService, WithoutANetworkCommandsFailAtOnce) {
  BackendWorld world;
  DeskDevice::Instance().SetNetwork(Reachability::None);
  std::string ends;
  Backend().Send(std::make_shared<AskTeam>(ends));
  EXPECT_EQ(ends, "NoConnection ");
  EXPECT_TRUE(world.Server().Heard.empty());
}

TEST(GameBackendService, PingsWhenTheGameWakes) {
  BackendWorld world;
  for (const bool sleeps : {true, false}) {
    world.Engine().NotifyPause(sleeps);
    world.Frame();
  }
  EXPECT_TRUE(Backend().IsPingNeeded);
  EXPECT_THAT(world.Server().Heard, ElementsAre(ElementsAre(pb::PING_MSG)));
  world.Server().Answer();
  EXPECT_FALSE(Backend().IsPingNeeded);
}

// The coins that the server adds must come only once. With the new sync id it would accept the state of this device, so
// the two are stored together.
TEST(GameBackendService, AKillLeavesAFullSyncWholeOrUndone) {
  BackendWorld world;
  Backend().RequestFullSync();
  pb::SyncFullResponseMessage sync;
  sync.mutable_inventory()->set_coins(500);
  sync.mutable_deltainventory()->set_coins(30);
  auto response = FakeServer::ReplyTo(world.Server().Waiting.front().Request);
  response.set_syncid(8);
  response.mutable_messages(0)->set_data(sync.SerializeAsString());
  const Kills kills(world.Engine().Options().Data, [&] { world.Server().Answer(response); });
  EXPECT_EQ(InventoryService::Instance().Coins(), 530);
  kills.ForEach("ud.lvl57", [](DatabaseService& database) {
    UserPropertiesDao player;
    InventoryDao inventory;
    player.Open(database);
    inventory.Open(database);
    EXPECT_EQ(inventory.GetInventoryAmount(InventoryType::Coin), player.SyncId() == 8 ? 530 : 100);
  });
}

// The server only knows what the player had when the sync began.
TEST(GameBackendService, WhatIsWonDuringAFullSyncStays) {
  using enum InventoryType;
  for (const bool hasPlayedElsewhere : {false, true}) {
    BackendWorld world;
    auto& inventory = InventoryService::Instance();
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    const auto change = [&](int coins, int magnets) {
      inventory.SetItemAmount(InventoryType::Life, inventory.GetItemAmount(InventoryType::Life) - 1);
      inventory.SetCurrentLevel(inventory.CurrentLevel() + 1);
      inventory.AddItemAmount(Coin, coins);
      inventory.AddItemAmount(MagnetBooster, magnets);
      inventory.AddItemAmount(UnlimitedLife, 600);
    };
    change(40, 2);
    Backend().RequestFullSync();
    pb::SyncFullMessage told;
    ASSERT_TRUE(told.ParseFromString(world.Server().Waiting.front().Request.messages(0).data()));
    change(7, -1);

    pb::SyncFullResponseMessage sync;
    *sync.mutable_inventory() = told.inventory();
    sync.mutable_deltainventory()->set_coins(1000);
    if (hasPlayedElsewhere) {
      sync.mutable_inventory()->set_coins(500);
      sync.mutable_inventory()->set_level(30);
    }
    auto response = FakeServer::ReplyTo(world.Server().Waiting.front().Request);
    response.mutable_messages(0)->set_data(sync.SerializeAsString());
    world.Server().Answer(response);
    EXPECT_EQ(inventory.Coins(), hasPlayedElsewhere ? 1507 : 1147);
    EXPECT_EQ(inventory.CurrentLevel(), hasPlayedElsewhere ? 30 : 3);
    EXPECT_EQ(inventory.GetItemAmount(MagnetBooster), 4);
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::Life), 3);
    EXPECT_EQ(inventory.GetItemAmount(UnlimitedLife), now + 1200);

    world.Frame();
    ASSERT_TRUE(told.ParseFromString(world.Server().Waiting.front().Request.messages(0).data()));
    EXPECT_EQ(told.inventory().coins(), inventory.Coins()) << "and the server hears of it";
  }
}

TEST(GameBackendService, AServerThatIsNeverInSyncIsAskedLessAndLess) {
  BackendWorld world;
  world.IgnoreErrors();
  std::string ends;
  Backend().Send(std::make_shared<AskTeam>(ends));
  std::vector<int> seconds;
  for (int second = 0; second < 200; ++second) {
    for (int frame = 0; frame < 60; ++frame, world.Frame()) {
      if (world.Server().Waiting.empty()) continue;
      seconds.push_back(second);
      pb::Response response;
      response.set_resultcode(pb::RESULT_OUT_OF_SYNC);
      world.Server().Answer(response);
    }
  }
  EXPECT_EQ(ends, "FullSyncRequired ");
  EXPECT_THAT(seconds, ElementsAre(0, 0, 1, 3, 7, 15, 31, 63, 123, 183));
}
}  // namespace
