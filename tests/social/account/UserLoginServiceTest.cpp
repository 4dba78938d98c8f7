#include "social/account/UserLoginService.h"

#include <Legal/getCcpaEnableStateResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <signInWithGoogleResponseMessage.pb.h>

#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Base64.h"
#include "engine/desk/DeskDevice.h"
#include "engine/desk/DeskSignInKit.h"
#include "engine/desk/DeskStore.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Preferences.h"
#include "engine/web/WebClient.h"
#include "player/InventoryService.h"
#include "player/PlayerChange.h"
#include "player/UserService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// A server, and devices that ask it.
struct Accounts : GameServer {
  std::map<std::string, std::string> Files() const {
    const std::string& url = Url();
    return Settings(
        {{"Settings/GoogleSignIn.json",
          fmt::format(R"({{"ClientId": "desk", "AuthorizationAddress": "{0}o/oauth2/v2/auth", "TokenAddress":
                                       "{0}token", "UserInfoAddress": "{0}v1/userinfo", "Issuer": "{0}"}})",
                      url)},
         {"Settings/FacebookSignIn.json",
          fmt::format(R"({{"AppId": "desk", "GraphAddress": "{}"}})", url.substr(0, url.size() - 1))}});
  }
  // Sets what the server knows of this player.
  void Give(int64_t player, int level, int coins) {
    const auto give = [&](Player& known) {
      known.State.mutable_inventory()->set_level(level);
      known.State.mutable_inventory()->set_coins(coins);
    };
    Change(give, player);
  }
};

// Player 2002 has proved who he is, and the next start of the game is his.
void SignInBen(const Accounts& server) {
  DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(2002, server.Known(2002).Token, "ben");
  PlayerChange::SignIn(2002, SocialAccountType::Google);
}

struct Phone : HeadlessGame {
  Phone(const Accounts& server, const std::filesystem::path& data)
      : HeadlessGame({.Data = data, .Files = server.Files()}) {
    auto facts = Device::Instance().About();
    facts.Country = "TR";  // where the game does not ask for consent about videos
    Device::Instance().SetFacts(facts);
  }
  // The player comes back from the browser, where he has said who he is.
  void AnswerBrowser(const std::string& who) {
    std::string link;
    RunUntil([&] {
      const auto links = Links();
      if (!links.empty()) link = links.back();
      return !link.empty();
    });
    WebRequest visit;
    visit.Url = link + "&account=" + who;
    WebClient::Instance().Send(
        visit, [](const WebResult& page) { Device::Instance().OpenedByLink(std::string(page.Header("Location"))); });
  }
  void WaitFor(const std::string& who) {
    RunUntil([&] { return Who() == who; });
    RunUntilSceneIsOpen();
  }
  void SignIn(const std::string& who) {
    UserLoginService::Instance().SignIn(SocialAccountType::Google, {});
    AnswerBrowser(who);
    ReadResult();
  }
  void SignOut() {
    UserLoginService::Instance().SignOut({});
    ReadResult();
  }
  void ReadResult() {
    RunUntil([] { return TopDialog<LoginResultDialog>(); });
    TapInDialog("Content/Close");
    Run(1);
  }
  static std::string Who() {
    return fmt::format("{}: level {}, {} coins", UserService::Instance().UserId(),
                       InventoryService::Instance().CurrentLevel(), InventoryService::Instance().Coins());
  }
};

TEST(UserLoginStories, ProgressFollowsTheAccountAndTheGuestComesBack) {
  std::string log;
  const auto listening = Log::Listen([&](LogKind, std::string_view line) { log += line; });
  Accounts server;
  const FreshFolder one, two;
  server.Give(1001, 12, 500);
  {
    Phone game(server, one);
    game.WaitFor("1001: level 12, 500 coins");
    game.SignIn("ada");
    EXPECT_EQ(Phone::Who(), "1001: level 12, 500 coins") << "a new account is his own";
    EXPECT_TRUE(UserService::IsLoggedInTo(SocialAccountType::Google));
  }
  server.Give(1002, 3, 70);
  {
    Phone game(server, two);
    game.WaitFor("1002: level 3, 70 coins");
    std::vector<std::string> seen;
    const auto watching =
        SceneManager::Instance().OnSceneScopeCreated.Subscribe({&game.Root(), [&] { seen.push_back(Phone::Who()); }});
    game.SignIn("ada");
    InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
    game.SignOut();
    EXPECT_THAT(seen, ElementsAre("1001: level 12, 500 coins", "1002: level 3, 70 coins"))
        << "nobody sees an empty beginning";
    EXPECT_EQ(server.Known(1001).State.inventory().coins(), 501);
    EXPECT_EQ(server.Known(1002).State.inventory().coins(), 70);
    EXPECT_EQ(DatabaseHelperService::Instance().IsUserDatabaseExist(0), false);
  }
  EXPECT_THAT(log, Not(HasSubstr("secret")));
  EXPECT_THAT(log, Not(HasSubstr("code=")));
}

TEST(UserLoginStories, AGuestTakesAlongWhatHePaysLater) {
  Accounts server;
  server.Give(2002, 12, 500);
  const FreshFolder data;
  Phone game(server, data);
  game.RunUntil([] { return UserService::Instance().UserId() != 0; });
  const auto offer = std::make_shared<OfferPackage>();
  offer->Type = ShopPackageType::FlashOffer;
  offer->ProductId = "net.tarvogames.morvik.flashdeal_5";
  offer->Coins = 900;
  DeskStore::Instance().Next({.Says = DeskStore::Outcome::Pending});
  BasePurchaseFlowController::Start({offer, ShopType::ShopPage, ShopTrigger::Shop});
  game.Run(3);
  SignInBen(server);
  ScopeManager::Instance().WaitAndRestart();
  game.WaitFor("2002: level 12, 1400 coins");
}

// Answers may get lost during a sign-in, and the game may end in between. Afterwards the player is either who he was,
// or whom he wants to be, with all that is his.
TEST(UserLoginStories, NobodyLosesAnythingOnTheWay) {
  Accounts server;
  const FreshFolder phone, killed;
  server.Give(2002, 9, 900);
  server.Give(1001, 12, 500);
  const auto login = [] { return &UserLoginService::Instance(); };
  {
    Phone game(server, phone);
    game.WaitFor("1001: level 12, 500 coins");
    int ended = 0;
    const Callback<> onEnded{&game.Root(), [&] { ++ended; }};

    login()->SignIn(SocialAccountType::Google, onEnded);
    login()->SignIn(SocialAccountType::Google, onEnded);
    EXPECT_EQ(ended, 1) << "the second one ends at once";
    game.AnswerBrowser("nobody");
    game.ReadResult();
    EXPECT_EQ(ended, 2);

    server.Next({.Status = 0}, 1, pb::SIGN_IN_WITH_FACEBOOK_MSG);
    login()->SignIn(SocialAccountType::Facebook, onEnded);
    game.ReadResult();
    EXPECT_EQ(Phone::Who(), "1001: level 12, 500 coins") << "the lost answer is asked for again";
    EXPECT_TRUE(UserService::IsLoggedInTo(SocialAccountType::Facebook));

    // The account of another device. A coin that he wins before the game begins anew stays his own.
    SignInBen(server);
    InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
    game.Run(0.2);
    CopyData(phone, killed);
    EXPECT_EQ(server.Known(1001).State.inventory().coins(), 501);
  }
  {
    Phone game(server, killed);
    game.ReadResult();
    EXPECT_EQ(Phone::Who(), "2002: level 9, 900 coins") << "the next start carries it out";
    game.SignOut();
    EXPECT_EQ(Phone::Who(), "1001: level 12, 501 coins");
  }
  {
    Phone game(server, phone);
    game.ReadResult();
    game.SignOut();  // of the account of 2002
    game.SignOut();  // of that of 1001
    game.RunUntil([] { return UserService::Instance().UserId() > 0; });
    EXPECT_EQ(UserService::Instance().UserId(), 1002) << "the guest has become an account, so a new one comes";
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 1);
  }
}

// Player 1001 is on his phone, and has not signed in with any account.
class UserLoginServiceTest : public testing::Test {
 protected:
  UserLoginServiceTest() { Game.WaitFor("1001: level 12, 500 coins"); }

  struct HisServer : Accounts {
    HisServer() { Give(1001, 12, 500); }
  } Server;
  const FreshFolder Data;
  Phone Game{Server, Data};
};

// What the player has won without a network on a friend's phone must reach the server before he leaves that phone.
struct Leaving {
  const char* Name;
  void (*Leave)(Phone& game);
};
class GoodbyeTest : public UserLoginServiceTest, public testing::WithParamInterface<Leaving> {};
TEST_P(GoodbyeTest, TellsWhatWasWon) {
  Server.Give(2002, 9, 900);
  SignInBen(Server);
  ScopeManager::Instance().WaitAndRestart();
  Game.ReadResult();
  DeskDevice::Instance().SetNetwork(Reachability::None);
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 50);
  for (const bool sleeps : {true, false}) {
    Game.Engine().NotifyPause(sleeps);
    Game.Run(1);
  }
  Server.Next({.Seconds = 6}, 9, pb::PING_MSG);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  Game.Run(2);
  GetParam().Leave(Game);
  EXPECT_EQ(Server.Known(2002).State.inventory().coins(), 950);
}
INSTANTIATE_TEST_SUITE_P(UserLoginService, GoodbyeTest,
                         testing::Values(Leaving{"SignsOut", [](Phone& game) { game.SignOut(); }},
                                         Leaving{"SignsInAsSomebodyElse", [](Phone& game) { game.SignIn("ada"); }}),
                         [](const auto& info) { return info.param.Name; });

// Otherwise the game would begin anew, and he would still be who he was.
TEST_F(UserLoginServiceTest, WhomADiskWithoutRoomCannotRememberIsToldSo) {
  Server.Give(1002, 9, 900);
  int hasAccepted = 0;
  const auto signIn = [&] {
    pb::SignInWithGoogleResponseMessage account;
    account.set_consentaccepted(hasAccepted);
    account.mutable_user()->set_userid(1001);
    account.mutable_user()->set_token(Server.Known(1001).Token);
    Server.Reply(pb::SIGN_IN_WITH_GOOGLE_MSG, account);
    UserLoginService::Instance().SignIn(SocialAccountType::Google, {});
    Game.AnswerBrowser("ada");
  };
  const auto signOut = [] { UserLoginService::Instance().SignOut({}); };
  const auto message = [&] { return Game.Root().GetInTree<AcceptDialog>(); };
  for (const std::function<void()>& change : {std::function<void()>(signIn), std::function<void()>(signOut)}) {
    {
      const FullDisk full;
      Game.IgnoreErrors();
      InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
      Game.Run(1);
      CloseNoSpaceLeft(Game);
      change();
      Game.RunUntil(message);
      CloseNoSpaceLeft(Game);
      EXPECT_FALSE(message()) << "he reads it once";
      EXPECT_FALSE(SceneManager::Instance().SceneChangeInProgress());
      EXPECT_FALSE(ConsentUtils::NeedConsent()) << "he has accepted the terms before";
    }
    hasAccepted = 1;
    change();
    Game.ReadResult();
  }
}

TEST_F(UserLoginServiceTest, WithoutHisProgressTheOneBeforeGoesOn) {
  SignInBen(Server);
  Server.Next({.Seconds = 60}, 9, pb::SYNC_FULL_MSG);
  Game.ExpectError("Sync full message didn't get a reply!");
  ScopeManager::Instance().WaitAndRestart();
  Game.RunUntil([] { return HeadlessGame::TopDialog<LoginResultDialog>(); });
  EXPECT_EQ(Phone::Who(), "1001: level 12, 500 coins");
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Text"), "Oops!");
}

TEST_F(UserLoginServiceTest, WhoeverIsRefusedIsToldWithWhomHeWantedToSignIn) {
  DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(2002, "another token", "ben");
  PlayerChange::SignIn(2002, SocialAccountType::Google);
  Game.ExpectError("The server does not accept user 2002");
  Game.ExpectError("Sync full message didn't get a reply!");
  ScopeManager::Instance().WaitAndRestart();
  Game.RunUntil([] { return HeadlessGame::TopDialog<LoginResultDialog>(); });
  EXPECT_EQ(Phone::Who(), "1001: level 12, 500 coins");
  EXPECT_THAT(DialogService::Instance().CurrentDialog()->Object().Name(), HasSubstr("Google"));
}

TEST_F(UserLoginServiceTest, WhoClosesTheResultWithTheBackKeyHasReadItToo) {
  UserLoginService::Instance().AskToSignInAgain();
  const auto goHome = [&] {
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    Game.Run(3);
    return HeadlessGame::TopDialog<LoginResultDialog>() != nullptr;
  };
  EXPECT_TRUE(goHome());
  Game.PressBack();
  EXPECT_FALSE(goHome());
}

// On each phone, the libraries that share the player's data must hear of his choice.
TEST_F(UserLoginServiceTest, WhoForbidsSalesHasForbiddenThemOnANewPhone) {
  Server.Give(2002, 9, 900);
  pb::GetCcpaEnableStateResponseMessage forbidden;
  forbidden.set_isenabled(true);
  Server.Reply(pb::GET_CCPA_ENABLE_STATE_MSG, forbidden);
  SignInBen(Server);
  ScopeManager::Instance().WaitAndRestart();
  Game.ReadResult();
  EXPECT_TRUE(DeskSignInKit::Instance().LimitsDataUse());
}

TEST_F(UserLoginServiceTest, AnIPhoneAlsoOffersApple) {
  EXPECT_THAT(UserLoginService::Providers(), Not(testing::Contains(SocialAccountType::Apple)));
  auto facts = Device::Instance().About();
  facts.System = "iOS 13.0";
  Device::Instance().SetFacts(facts);
  EXPECT_THAT(UserLoginService::Providers(), testing::Contains(SocialAccountType::Apple));
  UserLoginService::Instance().SignIn(SocialAccountType::Apple, {});
  Game.ReadResult();
  EXPECT_TRUE(UserService::IsLoggedInTo(SocialAccountType::Apple));
  EXPECT_TRUE(Preferences::Instance().Has("CheckSignInWithAppleState")) << "from now on, Apple is asked at each start";
}

TEST_F(UserLoginServiceTest, FacebookIsAskedForThePlayersPicture) {
  UserLoginService::Instance().SignIn(SocialAccountType::Facebook, {});
  EXPECT_THAT(DeskSignInKit::Instance().AskedFor(),
              testing::Contains(SignInKit::AuthorizationScope::GamingUserPicture));
  EXPECT_TRUE(DeskSignInKit::Instance().Activated()->IsAdvertiserTrackingEnabled) << "nobody is asked on this phone";
  Game.ReadResult();
}

// The phone goes back to the player who was there before the deleted account.
TEST_F(UserLoginServiceTest, ADeletedAccountTakesNobodyElseAlong) {
  const auto setDeleted = [&](bool isDeleted) {
    Server.Visit([&](LiveWorld& world) { world.Player(2002).DeletedFrom = isDeleted; });
  };
  const auto signIn = [&] {
    SignInBen(Server);
    ScopeManager::Instance().WaitAndRestart();
    Game.ReadResult();
  };
  for (const bool isPlaying : {true, false}) {
    SCOPED_TRACE(isPlaying ? "deleted while he plays" : "deleted before he comes back");
    setDeleted(false);
    signIn();
    if (!isPlaying) Game.SignOut();
    setDeleted(true);
    if (isPlaying) {
      InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
      Game.ReadResult();
    } else {
      signIn();
    }
    EXPECT_EQ(Phone::Who(), "1001: level 12, 500 coins");
    EXPECT_FALSE(DatabaseHelperService::Instance().IsUserDatabaseExist(2002));
  }
}

TEST_F(UserLoginServiceTest, ABannedAccountLocksNobodyElseOut) {
  const auto setBanned = [&](bool isBanned) {
    Server.Visit([&](LiveWorld& world) { world.Player(2002).IsBanned = isBanned; });
  };
  for (const bool isPlaying : {false, false, true}) {
    SCOPED_TRACE(isPlaying ? "banned during a level" : "banned before he signs in");
    setBanned(!isPlaying);
    SignInBen(Server);
    ScopeManager::Instance().WaitAndRestart();
    if (isPlaying) {
      Game.ReadResult();
      SceneManager::Instance().OpenGameplayScene();
      Game.RunUntilSceneIsOpen();
      setBanned(true);
      Game.Engine().NotifyPause(true);
      Game.Run(1);
      Game.Engine().NotifyPause(false);
      Game.RunUntil([] { return GeneralDao::Instance().IsFullBanned(); });
      DeskDevice::Instance().SetNetwork(Reachability::None);  // nobody can say that the other player is not banned
    }
    Game.RunUntil([] {
      return HeadlessGame::TopDialog<LoginResultDialog>() &&
             HeadlessGame::TextInDialog("Content/Title/Text") == "Oops!";
    });
    Game.ReadResult();
    EXPECT_EQ(Phone::Who(), "1001: level 12, 500 coins");
    EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  }
}

// An earlier version of the game has signed him in, and has not noted with whom.
TEST_F(UserLoginServiceTest, WhoComesBackAfterAnUpdateIsToldWhy) {
  SignInBen(Server);
  Server.Next({.Seconds = 60}, 9, pb::SYNC_FULL_MSG);
  Game.ExpectError("Sync full message didn't get a reply!");
  ScopeManager::Instance().WaitAndRestart();
  Game.RunUntil([] { return UserLoginService::Instance().IsWaitingForProgress(); });
  GeneralDao::Instance().SetValue("last_sign_in", 0);
  Game.RunUntil([] { return HeadlessGame::TopDialog<LoginResultDialog>(); });
  EXPECT_THAT(DialogService::Instance().CurrentDialog()->Object().Name(), HasSubstr("Google"));
}

TEST_F(UserLoginServiceTest, ThePictureOfThePlayerIsHadWhereThereIsOne) {
  const auto width = [&] {
    std::optional<int> found;
    UserLoginService::Instance().RequestUserPicture(
        {&Game.Root(),
         [&](const std::shared_ptr<engine::Texture>& picture) { found = picture ? picture->Width() : 0; }});
    Game.RunUntil([&] { return found.has_value(); });
    return *found;
  };
  EXPECT_EQ(width(), 0) << "a guest";
  UserPropertiesDao::Instance().FacebookId.Set("ada");
  EXPECT_EQ(width(), 0) << "no such page";
  Server.ShowPage("/v18.0/ada/picture", {.Body = "no picture"});
  EXPECT_EQ(width(), 0);
  constexpr auto three = "iVBORw0KGgoAAAANSUhEUgAAAAMAAAABCAAAAAA+i0toAAAADElEQVR4nGNITEoGAAJOASfAYZ4ZAAAAAElFTkSuQmCC";
  Server.ShowPage("/v18.0/ada/picture", {.Body = *engine::FromBase64(three)});
  EXPECT_EQ(width(), 3);
}
}  // namespace
}  // namespace game
