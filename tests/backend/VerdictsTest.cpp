// What the server can say about the player himself, in the whole game.
#include <gmock/gmock.h>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "startup/gates/BlockingDialogs.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"
#include "ui/dialogs/DialogService.h"

using namespace game;

namespace {
struct VerdictsTest : testing::Test {
  // Makes the game send something, which gets this answer.
  void Hear(GameServer::Mishap verdict) {
    Server.Next(std::move(verdict));
    InventoryService::Instance().AddItemAmount(InventoryType::Coin, 5);
    Game.Run(0.1);
  }
  GameServer Server;
  HeadlessGame Game{{.Level = 12, .Files = Server.Settings()}};
};

TEST_F(VerdictsTest, WhoseTokenIsNoLongerGoodLogsInAnew) {
  const int coins = InventoryService::Instance().Coins();
  Server.Change([](GameServer::Player& player) {
    player.Token = "t3";
    --player.SyncId;  // undoes what Change does, since nothing else is new
  });
  Game.ExpectError("The server does not accept user 1001");
  Hear({});
  EXPECT_TRUE(SceneManager::Instance().SceneChangeInProgress()) << "the home screen opens anew";
  Game.Run(7);
  EXPECT_EQ(UserService::Instance().UserId(), GameServer::FirstPlayer);
  EXPECT_EQ(UserPropertiesDao::Instance().Token(), "t3");
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 5) << "what he had waits for him";
}

TEST_F(VerdictsTest, InSomeCountriesTheGameIsNotOffered) {
  Game.ExpectError("Restricted country detected");
  Hear({.Status = 451});
  EXPECT_TRUE(DialogService::Instance().IsDialogWithTypeActive<CountryRestrictionDialog>());
  EXPECT_TRUE(KeyPrefsUtils::IsCountryRestricted());
  GameBackendService::Instance().Ping();
  Game.Run(0.1);
  EXPECT_FALSE(KeyPrefsUtils::IsCountryRestricted()) << "he is back home";
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog()) << "and plays on";
}

TEST(Verdicts, ANewcomerToo) {
  GameServer server;
  server.Next({.Status = 451});
  HeadlessGame game({.Level = 12, .Files = server.Settings(), .ExpectedErrors = {"Restricted country detected"}});
  game.Run(65);
  EXPECT_EQ(UserService::Instance().UserId(), GameServer::FirstPlayer);
  EXPECT_FALSE(DialogService::Instance().IsDialogWithTypeActive<CountryRestrictionDialog>());
}

TEST_F(VerdictsTest, ADeletedPlayerIsForgotten) {
  const auto folder = Engine::Instance().Options().Data;
  EXPECT_TRUE(std::filesystem::exists(folder / "gd.lvl"));
  Hear({.Result = pb::RESULT_DELETED_USER});
  EXPECT_FALSE(std::filesystem::exists(folder / "gd.lvl"));
  EXPECT_TRUE(Engine::Instance().IsQuitting());
}
}  // namespace
