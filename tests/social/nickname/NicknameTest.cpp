#include <gmock/gmock.h>
#include <setNicknameMessage.pb.h>
#include <setNicknameResponseMessage.pb.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/device/Keyboard.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/nickname/ChangeNicknameDialog.h"
#include "social/nickname/NicknameChangeConfirmDialog.h"
#include "social/nickname/SetNicknameDialog.h"
#include "tests/support/CoinShop.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"
#include "tools/live/GameServer.h"
#include "ui/interactables/InputField.h"

namespace game {
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct NicknameTest : testing::Test {
  NicknameTest() { Game.Run(1); }
  // What the server says to every name.
  void Answer(int status, int changes) {
    pb::SetNicknameResponseMessage answer;
    answer.set_status(status);
    answer.set_nicknamechangecount(changes);
    Server.Reply(pb::SET_NICKNAME_MSG, answer);
  }
  void Have(const std::string& nickname, const char* changes, int coins) {
    UserPropertiesDao::Instance().Nickname.Set(nickname);
    UserPropertiesDao::Instance().NicknameChangeCount.Set(changes);
    InventoryService::Instance().SetItemAmount(InventoryType::Coin, coins);
  }
  static std::string Written() {
    return DialogService::Instance().CurrentDialog()->Object().GetInTree<InputField>()->Text();
  }
  static void Write(const std::string& text) {
    auto& field = *DialogService::Instance().CurrentDialog()->Object().GetInTree<InputField>();
    field.SetText("");
    field.Focus();
    Keyboard::Instance().Type(text);
  }
  static int Coins() { return InventoryService::Instance().Coins(); }

  GameServer Server;
  HeadlessGame Game{{.Level = 12, .Files = Server.Settings()}};
  UserService& User = UserService::Instance();
};

TEST_F(NicknameTest, WhatCannotStandInANameGoesWhileItIsTyped) {
  SetNicknameDialog::Open("Settings");
  const struct {
    const char *Typed, *Stays;
  } table[] = {{"<b>Bob</b>", "Bob"}, {"  A  b", "A b"}, {"B#o@b", "Bob"},
               {"Zoé Ş", "Zoé Ş"},    {"Ada😀", "Ada"},  {"1234567890123456", "123456789012345"}};
  for (const auto& [typed, stays] : table) {
    Write(typed);
    EXPECT_EQ(Written(), stays) << typed;
  }
}

TEST_F(NicknameTest, ANewcomerIsAskedOnce) {
  Answer(1, 1);
  const auto ask = [&] {
    SetNicknameDialog::TryOpen("TeamJoin", [] { Say("has one"); }, [] { Say("set"); }, [] { Say("failed"); });
  };
  ask();
  Game.PressBack();  // puts the keyboard away
  Game.PressBack();
  for (const char* refused : {"", "Al", "Fucker"}) {
    Write(refused);
    Game.TapInDialog("Content/Continue");
    Game.Run(0.1);
    ASSERT_TRUE(Game.TopDialog<SetNicknameDialog>()) << refused;
  }
  Write("Ada");
  Game.TapInDialog("Content/Continue");
  Game.Run(0.5);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(Server.Said<pb::SetNicknameMessage>(pb::SET_NICKNAME_MSG).name(), "Ada");
  EXPECT_EQ(User.Nickname(), "Ada");
  EXPECT_EQ(User.GetNicknameChangeCost(), 100);
  const auto event = DeskAnalyticsLibrary::Instance().Events().back();
  EXPECT_EQ(event.Name + *event.Text1 + *event.Text2 + *event.Text3, "NicknameChangeTeamJoinAda");
  ask();
  EXPECT_THAT(Told(), ElementsAre("set", "has one"));
}

TEST(Nickname, NobodyWaitsForAServerThatHasNeverAnswered) {
  const GameServer server(false);
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  game.Run(1);
  SetNicknameDialog::Open("Settings");
  HeadlessGame::TopDialog<SetNicknameDialog>()->Object().GetInTree<InputField>()->SetText("Ada");
  game.TapInDialog("Content/Continue");
  EXPECT_FALSE(HeadlessGame::TopDialog<SetNicknameDialog>());
}

TEST_F(NicknameTest, AnotherNameCostsCoinsAndARefusalGivesThemBack) {
  Have("Ada", "2", 250);
  const auto change = [&](const char* name) {
    ChangeNicknameDialog::Open("Settings", [] { Say("changed"); }, [] { Say("refused"); });
    Write(name);
    Game.TapInDialog("Content/Continue");
    Game.Run(0.1);
    ASSERT_TRUE(Game.TopDialog<NicknameChangeConfirmDialog>());
    Game.TapInDialog("Content/Yes");
    Game.Run(0.5);
    ASSERT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  };
  Game.ExpectError("Set nickname command failed! Status: 2");
  Answer(2, 0);
  change("Bob");
  EXPECT_EQ(User.Nickname(), "Ada");
  EXPECT_EQ(Coins(), 250);
  Answer(1, 3);
  change("Bob");
  EXPECT_EQ(User.Nickname(), "Bob");
  EXPECT_EQ(Coins(), 50);
  EXPECT_EQ(User.GetNicknameChangeCost(), 500);
  EXPECT_THAT(Told(), ElementsAre("refused", "changed"));

  ChangeNicknameDialog::Open("Settings");
  CoinShop& shop = CoinShop::Open(0);
  for (const char* name : {"Bob", "Carl"}) {  // his own, and one that he cannot pay
    Write(name);
    Game.TapInDialog("Content/Continue");
    Game.Run(0.1);
    EXPECT_TRUE(Game.TopDialog<ChangeNicknameDialog>()) << name;
  }
  shop.Coins = 500;
  Game.TapInDialog("Content/Continue");
  EXPECT_TRUE(Game.TopDialog<NicknameChangeConfirmDialog>()) << "now he can";
}
}  // namespace
}  // namespace game
