// The whole game against a server of its own, over real HTTP.
#include <AbAndSegment/abTestResult.pb.h>
#include <WelcomeBack/getWelcomeBackInfoResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <loginRequestMessage.pb.h>

#include <random>
#include <span>

#include "abtest/AbTestService.h"
#include "backend/GameBackendService.h"
#include "backend/commands/GetForbiddenWordsCommand.h"
#include "backend/commands/SetDevicePerformanceCommand.h"
#include "backend/commands/SignInCommands.h"
#include "backend/commands/SyncAdSawCommand.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/ProfileDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "engine/text/TextRenderer.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/dailybonus/DailyBonusService.h"
#include "foundation/texts/TimeUtils.h"
#include "levels/session/LevelStartUtils.h"
#include "levels/session/PrelevelBoosterService.h"
#include "mainscene/MainSceneUI.h"
#include "player/ClaimService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/LiveServer.h"
#include "tests/support/Story.h"
#include "ui/flow/FlowTaskService.h"

using namespace game;
using testing::Each;
using testing::ElementsAre;

namespace {
void Send(CommandList commands) {
  GameBackendService::Instance().Send(std::move(commands));
}
std::vector<std::string> Requests(GameServer& server) {
  std::vector<std::string> lines;
  for (const auto& heard : server.Requests())
    lines.push_back(fmt::format("{}: {}", heard.UserId, fmt::join(heard.Types, " ")));
  return lines;
}

TEST(Online, TheServerLearnsWhatWasPlayedBeforeItWasThere) {
  GameServer server(false);
  LevelGame game({.Level = 12, .Files = server.Settings()}, {.Goals = {{'a', 3}}, .Others = {}});
  game.TapAll("aaa");
  game.RunUntil([] { return InventoryService::Instance().CurrentLevel() == 13; });
  const int coins = InventoryService::Instance().Coins();
  server.Start();
  game.Run(61);  // until the next login
  EXPECT_THAT(Requests(server), testing::IsSupersetOf({"0: 3", "1001: 1", "1001: 5"}));
  EXPECT_EQ(UserService::Instance().UserId(), GameServer::FirstPlayer);
  EXPECT_EQ(InventoryService::Instance().Coins(), coins);
  EXPECT_EQ(server.Known().State.inventory().level(), 13);
  EXPECT_EQ(server.Known().State.inventory().coins(), coins);
}

TEST(Online, ALoginLeavesARunningLevelAndItsStreakAlone) {
  GameServer server(false);
  LevelGame game({.Level = 12, .Files = server.Settings()}, {.Goals = {{'a', 3}}, .Others = {}});
  GameplayCacheService::Instance().WinStreak = 7;
  // The player has played here before, so his own data are opened.
  UserService::SetUser(GameServer::FirstPlayer);
  UserService::SetUser(0);
  server.Start();
  game.RunUntil([] { return UserService::Instance().UserId() == GameServer::FirstPlayer; }, 130);
  game.Run(3);
  ASSERT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::GameplayScene);
  game.TapAll("aaa");
  game.RunUntil([] { return UserService::Instance().WinStreak() > 0; });
  EXPECT_EQ(UserService::Instance().WinStreak(), 8);
}

TEST(Online, WhatAnotherDeviceHasPlayedArrivesHere) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  server.Change([](GameServer::Player& player) {
    player.State.mutable_inventory()->set_level(40);
    player.State.mutable_inventory()->set_coins(500);
    player.State.mutable_inventory()->set_life(2);
    player.State.mutable_inventory()->set_lastlifeusedtime(int(TimeUtils::CurrentUtcTimeInSeconds()));
    player.State.mutable_deltainventory()->set_coins(30);
    player.State.set_nicknamechangecount(2);
    player.State.set_badgeid(9);
  });
  auto& inventory = InventoryService::Instance();
  inventory.AddItemAmount(InventoryType::Coin, 1);
  game.RunUntil([&] { return inventory.CurrentLevel() == 40; }, 1);
  EXPECT_TRUE(SceneManager::Instance().SceneChangeInProgress()) << "the home screen opens anew";
  EXPECT_EQ(inventory.Coins(), 530);
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 2);
  EXPECT_EQ(UserService::Instance().GetNicknameChangeCost(), 200);
  EXPECT_EQ(ProfileDao::Instance().ProfileBadgeId(), 9);
  game.RunUntilSceneIsOpen();
  game.Run(0.1);
  EXPECT_EQ(server.Known().State.inventory().coins(), 530);
}

// Another device changes something before the server has heard of the purchase.
TEST(Online, WhatWasPaidForStaysWhereAnotherDeviceWasFaster) {
  using enum InventoryType;
  constexpr RewardData goods[] = {{Coin, 500}, {UnlimitedLife, 3600}, {NoAds, 1}};
  constexpr int itsMark = 1, markOfNoAds = 128;
  for (const bool isFullSyncOnItsWay : {false, true}) {
    SCOPED_TRACE(isFullSyncOnItsWay);
    GameServer server;
    HeadlessGame game({.Level = 12, .Files = server.Settings()});
    game.Run(1);
    const auto buy = [&] { ClaimService::Instance().ClaimRewards(goods, [] {}, {.Sync = false, .IsGivenOnce = true}); };
    if (!isFullSyncOnItsWay) buy();
    server.Change([](GameServer::Player& player) {
      player.State.mutable_inventory()->set_coins(90);
      player.State.mutable_inventory()->set_unlimitedlife(600);
      player.State.mutable_inventory()->set_data(itsMark);
    });
    server.Next({.Seconds = 3}, 1, pb::SYNC_FULL_MSG);
    GameBackendService::Instance().RequestFullSync();
    game.Run(1);
    if (isFullSyncOnItsWay) buy();
    game.Run(10);
    const pb::InventoryMetaData known = server.Known().State.inventory();
    EXPECT_EQ(known.coins(), 590);
    EXPECT_GT(known.unlimitedlife(), 3600 + 500);
    EXPECT_EQ(known.data(), itsMark | markOfNoAds);
  }
}

// The line breaks when the gift comes, and another device is faster.
TEST(Online, WhatTheServerGivesOnceStaysWhereAnotherDeviceWasFaster) {
  for (const bool isDailyBonus : {true, false}) {
    SCOPED_TRACE(isDailyBonus ? "daily bonus" : "gift for coming back");
    GameServer server;
    HeadlessGame game({.Level = 25, .Files = server.Settings()});
    game.Run(1);
    auto& inventory = InventoryService::Instance();
    auto breaking =
        inventory.OnCoinsAmountChanged.Subscribe([] { DeskDevice::Instance().SetNetwork(Reachability::None); });
    pb::GetWelcomeBackInfoResponseMessage absence;
    absence.set_duration(30 * 86'400);
    if (isDailyBonus) {
      DailyBonusService::Instance().InformDailyBonusAvailability(true);
      DailyBonusService::Instance().ClaimDailyBonus({InventoryType::Coin, 200});
    } else {
      server.Reply(pb::GET_WELCOME_BACK_INFO_MSG, absence);
      AbTestService::Instance().OnAbTestListReceived({});
      GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnFullSync);
    }
    game.RunUntil([&] { return inventory.Coins() == 300; });
    breaking.End();
    absence.set_status(1);
    server.Reply(pb::GET_WELCOME_BACK_INFO_MSG, absence);
    server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_coins(90); });
    DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
    game.Run(40);
    EXPECT_EQ(server.Known().State.inventory().coins(), 290);
  }
}

TEST(Online, TwoDevicesMayBuyTheSame) {
  for (const bool isOnBoth : {false, true}) {
    GameServer server;
    HeadlessGame game({.Level = 12, .Files = server.Settings()});
    game.Run(1);
    ClaimService::Instance().ClaimReward({InventoryType::Coin, 500}, [] {}, {.Sync = false, .IsGivenOnce = true});
    const pb::InventoryMetaData same = InventoryService::Instance().GetInventoryMetaData();
    if (isOnBoth) server.Change([&](GameServer::Player& player) { *player.State.mutable_inventory() = same; });
    GameBackendService::Instance().RequestFullSync();
    game.Run(5);
    EXPECT_EQ(server.Known().State.inventory().coins(), isOnBoth ? 1100 : 600);
  }
}

TEST(Online, AFullSyncThatEndsALevelCostsNeitherLifeNorStreak) {
  GameServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  CrownRushEventService::Instance().ForceSetStage(3);
  ASSERT_TRUE(LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel));
  game.RunUntilSceneIsOpen();
  ASSERT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::GameplayScene);
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 4);
  GameBackendService::Instance().RequestFullSync();
  game.RunUntil([] { return SceneManager::Instance().ActiveSceneEnum() == SceneEnum::MainScene; });
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
  EXPECT_EQ(CrownRushEventService::Instance().CurrentStage(), 3);
}

TEST(Online, AnswersThatLackThePlayerChangeNothing) {
  GameServer server(false);
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  server.Start();
  server.Reply(pb::LOGIN_MSG, pb::LoginResponseMessage());
  game.ExpectError("Command failed: LoginMsg");
  game.Run(61);
  EXPECT_THAT(Requests(server), ElementsAre("0: 3"));
  EXPECT_EQ(UserService::Instance().UserId(), 0);
  pb::LoginResponseMessage login;
  login.mutable_user()->set_userid(GameServer::FirstPlayer);
  login.mutable_user()->set_token(server.Known().Token);
  server.Reply(pb::LOGIN_MSG, login);
  game.Run(61);
  EXPECT_EQ(UserService::Instance().UserId(), GameServer::FirstPlayer);

  pb::SyncFullResponseMessage state;
  state.mutable_deltainventory()->set_coins(30);
  state.set_badgeid(9);
  server.Reply(pb::SYNC_FULL_MSG, state);
  game.ExpectError("Command failed: SyncFullMsg");
  game.ExpectError("Sync full message didn't get a reply!");
  GameBackendService::Instance().RequestFullSync();
  game.Run(0.1);
  EXPECT_EQ(InventoryService::Instance().Coins(), 100);
  EXPECT_EQ(ProfileDao::Instance().ProfileBadgeId(), 0);
  EXPECT_FALSE(SceneManager::Instance().SceneChangeInProgress());
}

// Otherwise the next coin won here would replace the player's progress on all his phones by that of a beginner.
TEST(Online, ANewPhoneTellsNothingBeforeItKnowsThePlayer) {
  GameServer server(false);
  server.Change([](GameServer::Player& player) {
    player.State.mutable_inventory()->set_level(999);
    player.State.mutable_inventory()->set_coins(20'000);
  });
  const pb::SyncFullResponseMessage state = server.Known().State;
  server.Reply(pb::SYNC_FULL_MSG, pb::SyncFullResponseMessage());
  HeadlessGame game({.Files = server.Settings()});
  game.IgnoreErrors();
  server.Start();
  game.Run(61);  // until the next login
  auto& inventory = InventoryService::Instance();
  for (int i = 0; i < 3; ++i) {
    inventory.AddItemAmount(InventoryType::Coin, 1);
    game.Run(2);
  }
  EXPECT_EQ(server.Known().State.inventory().coins(), 20'000);
  server.Reply(pb::SYNC_FULL_MSG, state);
  game.Run(40);
  EXPECT_EQ(inventory.CurrentLevel(), 999);
  EXPECT_EQ(server.Known().State.inventory().level(), 999);
}

// Otherwise the coins would be lost as soon as the player goes on with another phone.
TEST(Online, WhatCouldNotBeToldIsToldWithoutAnotherChange) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  game.IgnoreErrors();
  const auto win = [] { InventoryService::Instance().AddItemAmount(InventoryType::Coin, 50); };
  const auto known = [&server] { return server.Known().State.inventory().coins(); };
  server.Next({.Status = 0}, 2);  // the player returns from a phone call, and wins before the ping is answered
  game.Engine().NotifyPause(true);
  game.Frame();
  game.Engine().NotifyPause(false);
  game.Run(1);
  win();
  game.Run(60);
  EXPECT_EQ(known(), 150);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  win();
  game.Run(5);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  game.Run(60);
  EXPECT_EQ(known(), 200);
  server.Requests();
  game.Run(60);
  EXPECT_THAT(Requests(server), testing::Not(testing::Contains("1001: 5"))) << "what is known is not told again";
}

TEST(Online, WhoIsCalledHomeFromALevelGetsOnlyTheLifeThatItHasCost) {
  GameServer server;
  const auto play = [&server](int lives) {
    server.Change([lives](GameServer::Player& player) {
      player.State.mutable_inventory()->set_level(40);
      player.State.mutable_inventory()->set_life(lives);
      player.State.mutable_inventory()->set_lastlifeusedtime(int(std::time(nullptr)));
      player.State.mutable_inventory()->set_prelevel2(3);
    });
  };
  play(4);
  HeadlessGame game({.Files = server.Settings()});  // the first level on a new phone has cost no life
  game.RunUntil([] { return SceneManager::Instance().ActiveSceneEnum() == SceneEnum::MainScene; });
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 4);
  play(3);  // on the other phone, while this one begins a level
  PrelevelBoosterService::Instance().SetBoostersForNextSession(false, true);
  ASSERT_TRUE(LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel));
  GameBackendService::Instance().RequestFullSync();  // the answer comes while the level loads
  game.RunUntil([] { return InventoryService::Instance().GetItemAmount(InventoryType::Life) == 3; });
  game.RunUntilSceneIsOpen();
  game.Run(1);
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 3);
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::LightningBooster), 3);
  const auto& lessons = FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay);
  EXPECT_THAT(lessons.Tasks({.Upcoming = true}), testing::IsEmpty()) << "the first level's would come in the next one";
}

// Home asks a dozen questions when it opens.
TEST(Online, NobodyWaitsBehindTheQuestionsOfHome) {
  LiveServer server;
  HeadlessGame game({.Level = 25, .Files = server.Settings()});
  game.IgnoreErrors();
  game.Run(2);
  server.Next({.Seconds = 60}, 1000);
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Run(1);
  bool isTold = false;
  UserService::Instance().SetNickname("Gearfan", "", {}, {&game.Root(), [&] { isTold = true; }});
  game.RunUntil([&] { return isTold; }, 45);  // one request is on its way, one has all questions, one is his
}

TEST(Online, CommandsOfOneGroupTravelTogether) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  server.Requests();
  pb::GetForbiddenWordsResponseMessage words;
  words.add_softforbiddenwords("a");
  words.add_devicebanforbiddenwords("b");
  server.Reply(pb::GET_FORBIDDEN_WORDS_MSG, words);
  using Words = GetForbiddenWordsCommand::Words;
  DeskDevice::Instance().SetNetwork(Reachability::None);
  game.ExpectError("SetDevicePerformanceCommand failed");
  Send({std::make_shared<SetDevicePerformanceCommand>(DevicePerformanceType::Chat, "CHTBN")});
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  const auto tell = [](const Words& soft, const Words& hard, const Words& device) {
    Say(soft.at(0) + std::to_string(hard.size()) + device.at(0));
  };
  Send({std::make_shared<GetForbiddenWordsCommand>(tell), std::make_shared<SyncAdSawCommand>([] { Say("ad"); })});
  game.Run(0.1);
  EXPECT_THAT(Requests(server), ElementsAre("1001: 225 239 255"));
  EXPECT_THAT(Told(), ElementsAre("a0b", "ad"));
  EXPECT_TRUE(PriorityCommandMetaDao::Instance().GetAllEntries().empty());
}

TEST(Online, WhoSignsInMayBeAnotherPlayer) {
  std::string log;
  const auto listening = Log::Listen([&](LogKind, std::string_view line) { log += line; });
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  const auto tell = [](int consent, const pb::UserMetaData& user) {
    Say(fmt::format("{} {} {}", consent, user.userid(), user.token()));
  };
  const auto tellApple = [](int consent, const std::string& appleUserId, const pb::UserMetaData& user) {
    Say(fmt::format("{} {} {} {}", consent, appleUserId, user.userid(), user.token()));
  };
  const auto fail = [] { Say("failed"); };
  Send({std::make_shared<SignInWithAppleCommand>("apple7", "secret", tellApple, fail),
        std::make_shared<SignInWithFacebookCommand>("secret", tell, fail),
        std::make_shared<SignInWithGoogleCommand>("google7", "secret", tell, fail)});
  game.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("1 apple7 2002 secret2", "1 2002 secret2", "1 2002 secret2"));

  pb::SignInWithAppleResponseMessage refusal;
  refusal.set_status(2);
  refusal.mutable_user()->set_userid(5);
  server.Reply(pb::SIGN_IN_WITH_GOOGLE_MSG, refusal);
  server.Reply(pb::SIGN_IN_WITH_FACEBOOK_MSG, pb::SignInWithFacebookResponseMessage());
  Send({std::make_shared<SignInWithFacebookCommand>("secret", tell, fail),
        std::make_shared<SignInWithGoogleCommand>("google7", "secret", tell, fail)});
  game.ExpectError("Command failed: SignInWithFacebookMsg, Id:1, Reason: UnsuccessfulReplyError");
  game.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("failed", "failed"));
  EXPECT_EQ(UserService::Instance().UserId(), GameServer::FirstPlayer);
  EXPECT_THAT(log, Not(testing::HasSubstr("secret")));
}

TEST(Online, EachDeviceHasAPlayerOfItsOwn) {
  GameServer server;
  for (const int id : {1001, 1002}) {
    HeadlessGame game({.Level = id - 990, .Files = server.Settings()});
    EXPECT_EQ(UserService::Instance().UserId(), id);
    InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
    game.Run(0.1);
  }
  EXPECT_EQ(server.Known(1002).State.inventory().level(), 12);
}

TEST(Online, WhoIsNotAcceptedLogsInAgain) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  server.Requests();
  const auto device = [&] { return server.Said<pb::LoginRequestMessage>(pb::LOGIN_MSG).autologinid(); };
  const std::string known = device();
  InventoryService::Instance().SetItemAmount(InventoryType::Life, 0, {.Sync = false});
  InventoryService::Instance().SetItemAmount(InventoryType::LastLifeUsedTime, TimeUtils::CurrentUtcTimeInSeconds(),
                                             {.Sync = false});
  server.Change([](GameServer::Player& player) {
    player.Token = "secret3";
    --player.SyncId;  // undoes what Change does, since his state is the same
  });
  game.ExpectError("The server does not accept user 1001");
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 1);
  game.Run(61);
  const auto requests = Requests(server);
  ASSERT_GT(requests.size(), 2);
  EXPECT_EQ(requests[0], "1001: 5");
  EXPECT_EQ(requests[1], "0: 3");
  EXPECT_THAT(std::span(requests).subspan(2), Each(testing::StartsWith("1001: ")));
  EXPECT_EQ(device(), known);
  game.RunUntilSceneIsOpen();
  const SceneObject* level = MainSceneUI::Instance().Object().Find("Home/PlayButton/Pivot/Button/Face/Text");
  EXPECT_THAT(level->Get<TextRenderer>()->Text(), testing::EndsWith("Level 12")) << "and no newcomer's";
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 0);
}

// Faults of all kinds, while the player comes and goes.
void PlayThroughFaults(bool withAnotherDevice) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  game.IgnoreErrors();
  std::mt19937 source(7);
  const auto dice = [&](int sides) { return int(source() % unsigned(sides)); };
  auto& inventory = InventoryService::Instance();
  const int before = inventory.Coins();
  int won = 0;
  const auto win = [&] {
    inventory.AddItemAmount(InventoryType::Coin, 1);
    ++won;
  };
  for (int frame = 0; frame < 1500; ++frame) {
    switch (dice(200)) {
      case 0:
        server.Next({.Status = dice(2) * 500});
        break;
      case 1:
        server.Next({.Body = "\xff"});
        break;
      case 2:
        server.Next({.Result = pb::ResultCodes(1 + dice(3))});
        break;
      case 3:
      case 4:
        if (withAnotherDevice)
          server.Change([&](auto& player) { player.State.mutable_deltainventory()->set_coins(dice(100)); });
        break;
      case 5:
        DeskDevice::Instance().SetNetwork(dice(2) ? Reachability::None : Reachability::LocalNetwork);
        break;
      case 6:
        game.Engine().NotifyPause(dice(2));
        break;
      case 7:
        SceneManager::Instance().OpenGameplayScene();
        break;
      default:
        if (dice(10) == 0) win();
    }
    game.Frame();
  }
  server.Next({}, 0);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  game.Engine().NotifyPause(false);
  for (int i = 0; i < 2; ++i) {  // the first change may only bring a ping that was needed
    game.RunUntilSceneIsOpen();
    win();
    game.Run(1);
  }
  if (!withAnotherDevice) EXPECT_EQ(inventory.Coins(), before + won);
  EXPECT_EQ(server.Known().State.inventory().coins(), inventory.Coins());
  EXPECT_EQ(server.Known().State.inventory().level(), 12);
  EXPECT_EQ(server.Known().SyncId, UserPropertiesDao::Instance().SyncId());
}
TEST(Online, BothSidesAgreeInTheEnd) {
  PlayThroughFaults(true);
}
TEST(Online, NoFaultOfTheLineCostsTheOnlyDeviceWhatItHasWon) {
  PlayThroughFaults(false);
}
}  // namespace
