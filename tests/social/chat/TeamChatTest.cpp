#include "social/chat/TeamChatView.h"

#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "database/dao/events/RivetPassEventDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/device/Keyboard.h"
#include "engine/files/Workers.h"
#include "engine/text/TextRenderer.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "social/chat/blocking/UserChatBlockService.h"
#include "social/chat/gifts/TeamGift.h"
#include "social/chat/gifts/TeamGiftService.h"
#include "social/chat/lives/LifeRequestRow.h"
#include "social/chat/lives/LifeRequestService.h"
#include "social/chat/messages/MessageRows.h"
#include "social/chat/socket/SocketService.h"
#include "social/profile/ProfileService.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Kills.h"
#include "tests/support/PowerCut.h"
#include "tests/support/TeamMember.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"
#include "ui/scroll/VerticalScrollableArea.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
namespace {
using testing::ElementsAre, testing::HasSubstr, testing::Not;
using Lines = std::vector<std::string>;

// A player of The Sprockets, who looks at their chat.
struct TeamChatTest : testing::Test {
  TeamChatTest() {
    UserPropertiesDao::Instance().Nickname.Set("Bobbin");
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
    Game.Run(1);
  }
  void Visit(const std::function<void(LiveTeam&)>& visit) {
    Server.Visit([&](LiveWorld& world) { visit(LiveTeam::In(world)); });
  }
  void Pass(int seconds) {
    for (; seconds > 0; --seconds) {
      Visit([](LiveTeam& teams) { teams.Pass(1); });
      Game.Run(1);
    }
  }
  // Somebody of the team writes.
  void Hear(const std::string& message) {
    Visit([&](LiveTeam& teams) { teams.Write(Other, message); });
    Game.Run(0.5);
  }
  void Write(const std::string& message) {
    Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
    Keyboard::Instance().SetText(message);
    Enter();
  }
  void Enter() {
    Keyboard::Instance().Press(Keyboard::EditKey::Enter);
    Game.Run(0.5);
  }

  static SceneObject& Chat() { return *SocialPage::Find()->Object().Find("Content/TeamChatView"); }
  static InputField& Field() { return *Chat().Find("Field")->Get<InputField>(); }
  static PoolableScrollContent& Rows() { return *Chat().Find("List/Rows")->Get<PoolableScrollContent>(); }
  // The last rows as the player reads them.
  static Lines Last(int count) {
    Lines lines;
    for (int i = std::max(Rows().EntryCount() - count, 0); i < Rows().EntryCount(); ++i) {
      const PoolableScrollEntryData* row = Rows().GetEntry(i).Data().get();
      if (auto* message = dynamic_cast<const TeamChatMessageEntryData*>(row))
        lines.push_back(message->Sender.Nickname + ": " + message->Message);
      else if (auto* request = dynamic_cast<const TeamLifeRequestEntryData*>(row))
        lines.push_back(fmt::format("{} needs lives: {}/{}", request->Sender.Nickname, request->Helpers.size(),
                                    request->MaxHelpCount));
      else if (auto* line = dynamic_cast<const TeamBroadcastMessageEntryData*>(row))
        lines.push_back(line->Message);
    }
    return lines;
  }

  static constexpr int64_t Other = 2010;  // Hazel
  GameServer Server;
  const TeamMember Player{Server};
  HeadlessGame Game{{.Level = 24, .Files = Server.Settings()}};
};

TEST_F(TeamChatTest, WhoHasWrittenNothingMayChangeHisPictureBeforeTheTeamIsThere) {
  Server.Next({.Seconds = 3}, 1, pb::GET_TEAM_INFO_MSG);
  SceneManager::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  Game.Run(1);
  ProfileService::Instance().SetAvatar(3, true);
  Game.Run(5);
  EXPECT_GT(Rows().EntryCount(), 6);
}

TEST_F(TeamChatTest, WhoSaysHelloGetsAnAnswer) {
  EXPECT_GT(Rows().EntryCount(), 6) << "what was said before";
  EXPECT_TRUE(Rows().IsLastEntryVisible());
  Write("Hello!");
  EXPECT_THAT(Last(1), ElementsAre("You: Hello!"));
  Pass(6);
  EXPECT_THAT(Last(1), ElementsAre(HasSubstr("Hello Bobbin!")));

  // A new message does not scroll the list while the player reads further up.
  Write("!flood 50");
  auto& list = *Chat().Find("List")->Get<VerticalScrollableArea>();
  list.ScrollContentToStart();
  const float place = Rows().Object().LocalPosition().y;
  Hear("Look here!");
  EXPECT_EQ(Rows().Object().LocalPosition().y, place);
  EXPECT_THAT(Last(1), ElementsAre("Hazel: Look here!"));

  Write("!drop");
  EXPECT_THAT(Last(1), ElementsAre("Hazel: Look here!")) << "it has opened another line";
  Hear("Still there?");
  EXPECT_THAT(Last(1), ElementsAre("Hazel: Still there?"));
  Write("!kick");
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::SearchTeam);
  EXPECT_FALSE(SocialService::Instance().HasTeam());
}

TEST_F(TeamChatTest, MessagesGetOlder) {
  Visit([](LiveTeam& teams) { Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(teams.Now() / 1000)); });
  Game.Run(1);
  Hear("Hello!");
  const auto age = [] {
    return Rows()
        .GetEntry(Rows().EntryCount() - 1)
        .View()
        ->Object()
        .Find("Content/Top/Date")
        ->Get<TextRenderer>()
        ->Text();
  };
  EXPECT_EQ(age(), "now");
  Game.Frame(150);
  EXPECT_THAT(age(), testing::StartsWith("2m"));
}

TEST_F(TeamChatTest, NothingThatOthersWriteStopsTheChat) {
  Write("!rude");
  EXPECT_THAT(Last(20), testing::AllOf(testing::Not(testing::Contains(HasSubstr("idiots"))),
                                       testing::Contains(HasSubstr(": But I am friendly."))));
  for (const std::string& line : Last(20)) EXPECT_LE(line.size(), 120u);
  Hear("Never mind them.");
  EXPECT_THAT(Last(1), ElementsAre("Hazel: Never mind them."));

  // Without the chat no messages are shown. With it they come back from the history.
  SocialService::Instance().SetTeamChatEnabled(false);
  Game.Run(1);
  EXPECT_THAT(Last(50), testing::Each(Not(HasSubstr(": "))));
  SocialService::Instance().SetTeamChatEnabled(true);
  Game.Run(1);
  EXPECT_THAT(Last(1), ElementsAre("Hazel: Never mind them."));
}

// The chat is full of things to touch, and it jumps with each new message.
TEST_F(TeamChatTest, NothingIsTouchedByMistake) {
  const auto isBubbleOpen = [] { return Rows().Object().GetInTree<GenericTooltipDisplay>() != nullptr; };
  const auto touchMessage = [this] {
    Hear("Hello!");
    Game.Tap(*Rows().GetEntry(Rows().EntryCount() - 1).View()->Object().Find("Content/Top/Message"));
    Game.Run(0.5);
  };
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  touchMessage();
  EXPECT_FALSE(isBubbleOpen()) << "the finger has only put the keyboard away";
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Game.Tap(MainSceneUI::Instance().BottomPanel().GetButton(Pages::HomePageIndex)->Object());
  EXPECT_EQ(MainSceneUI::Instance().Pages().CurrentPageIndex(), Pages::SocialPageIndex);
  touchMessage();
  EXPECT_TRUE(isBubbleOpen());
  Hear("Bye!");
  EXPECT_FALSE(isBubbleOpen());
}

// The server can do without the page on which players say what is wrong.
TEST_F(TeamChatTest, AMessageIsReportedOnceWhetherItsWriterIsBlockedOrNot) {
  Hear("You all play like snails!");
  Game.Tap(*Rows().GetEntry(Rows().EntryCount() - 1).View()->Object().Find("Content/Top/Message"));
  Game.Run(0.5);
  const auto& bubble = Rows().Object().GetInTree<GenericTooltipDisplay>()->ContentContainer().Object();
  Game.Tap(bubble.GetInTree<ActionButton>()->Object());
  Game.Run(0.5);
  EXPECT_THAT(Last(1), Not(ElementsAre(HasSubstr("snails"))));
  Game.TapInDialog("Content/Yes");
  Game.Run(1);
  EXPECT_TRUE(UserChatBlockService::Instance().IsUserChatBlocked(Other));
  const auto isReport = [](const GameServer::Heard& request) {
    return std::ranges::count(request.Types, pb::REPORT_CHAT_MESSAGE_MSG) > 0;
  };
  EXPECT_EQ(std::ranges::count_if(Server.Requests(), isReport), 1);
}

TEST_F(TeamChatTest, ThreeLostLinesAreEnough) {
  Visit([](LiveTeam& teams) { teams.Line.RefusesNext = true; });
  Write("!drop");
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::TeamPage);
  Write("!drop");
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::NoConnection);
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, false);
  Game.Run(0.5);
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::NoConnection);
  MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
  Game.Run(0.5);
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::TeamPage) << "who opens the page need not wait";
}

// The line breaks, or the player has just blocked somebody, and the history comes anew.
TEST_F(TeamChatTest, WhatIsWrittenWhileTheChatLoadsCanBeSentLater) {
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Keyboard::Instance().Type("Hello!");
  SocketService::Instance().Disconnect();
  Enter();
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Enter();
  EXPECT_THAT(Last(1), ElementsAre("You: Hello!"));

  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Keyboard::Instance().Type("Anybody there?");
  Visit([](LiveTeam& teams) { teams.Line.NextIsLate = 2; });
  UserChatBlockService::Instance().OnBlockedUsersListUpdated();
  Game.Frame();
  Enter();
  Visit([](LiveTeam& teams) { teams.Pass(2); });
  Game.Run(0.5);
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Enter();
  EXPECT_THAT(Last(1), ElementsAre("You: Anybody there?"));
}

// The server falls silent, as in a tunnel, and the player goes on writing.
TEST_F(TeamChatTest, AMessageThatNobodyGotComesBackToItsWriter) {
  const auto count = [this](const std::string& message) {
    ptrdiff_t found = 0;
    Visit([&](LiveTeam& teams) {
      found = std::ranges::count_if(teams.Teams[LiveTeam::Sprockets].Chat,
                                    [&](const std::string& action) { return action.find(message) != action.npos; });
    });
    return found;
  };
  Write("Hello!");
  Pass(1);
  Write("!silence");
  Write("Hello!");
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Keyboard::Instance().Type("I am in a tunnel.");
  Game.Run(6);
  EXPECT_EQ(Field().Text(), "Hello! I am in a tunnel.");
  EXPECT_EQ(count("Hello!"), 1) << "this was the first one";
  Enter();
  EXPECT_THAT(Last(2), ElementsAre("You: Hello!", "You: Hello! I am in a tunnel."));
  EXPECT_EQ(count("Hello! I am in a tunnel."), 1);

  // He has gone to play before anybody could notice that the line is dead, and plays on before he looks at the chat.
  Write("!silence");
  Write("Bye!");
  for (int levels = 0; levels < 2; ++levels) {
    SceneManager::Instance().OpenGameplayScene();
    Game.RunUntilSceneIsOpen();
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    Game.Run(2);
    EXPECT_EQ(Field().Text(), "Bye!");
  }

  // Meanwhile he has changed the team on another phone.
  SceneManager::Instance().OpenGameplayScene();
  Game.RunUntilSceneIsOpen();
  Visit([](LiveTeam& teams) {
    pb::TeamMemberData player;
    player.set_userid(GameServer::FirstPlayer);
    teams.Leave(GameServer::FirstPlayer);
    teams.Join(20, player);
  });
  SceneManager::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  Game.Run(2);
  EXPECT_EQ(SocialService::Instance().TeamId(), 20);
  EXPECT_EQ(Field().Text(), "");

  // What has come back can be too long for one message, together with a new one.
  MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
  Game.Run(1);
  Write("!silence");
  Write("Has anybody an idea how to get past the level with the two bridges?");
  Game.Tap(*Chat().Find("Bottom/Buttons/Chat"));
  Keyboard::Instance().Type("By the way, I will be away for a week.");
  Game.Run(6);
  Enter();
  EXPECT_THAT(
      Last(2),
      ElementsAre(
          "You: Has anybody an idea how to get past the level with the two bridges? By the way, I will be away for a",
          "You: week."));
}

// The team is asked for anew with each line. If that fails, the known one counts.
TEST_F(TeamChatTest, WhoHasJoinedMeanwhileIsHeard) {
  constexpr int64_t newcomer = 6001;
  const auto join = [this](int64_t id, const char* name) {
    Visit([&](LiveTeam& teams) {
      pb::TeamMemberData member;
      member.set_userid(id);
      member.set_nickname(name);
      teams.Join(LiveTeam::Sprockets, member);
    });
  };
  join(newcomer, "Nell");
  Game.Run(0.5);
  EXPECT_TRUE(SocialService::Instance().FindMember(newcomer)) << "he can be sent cards";

  SocketService::Instance().Disconnect();
  join(newcomer + 1, "Newt");
  Visit([](LiveTeam& teams) { teams.AskForLives(newcomer + 1, 5); });
  Game.Run(1);
  EXPECT_THAT(Last(1), ElementsAre("Newt needs lives: 0/5"));

  int losses = 0;
  const auto lost = SocketService::Instance().OnTeamDisconnect.Subscribe({&Game.Root(), [&] { ++losses; }});
  Server.Next({.Status = 0}, 1, pb::GET_TEAM_INFO_MSG);
  SocketService::Instance().Disconnect();
  Game.Run(1);
  EXPECT_THAT(Last(1), ElementsAre("Newt needs lives: 0/5"));
  EXPECT_EQ(losses, 1);
}

// The mark on the page's button counts whom he can help.
TEST_F(TeamChatTest, WhoWasHelpedWhileTheLineWasBrokenIsNotCounted) {
  SceneObject& button = MainSceneUI::Instance().BottomPanel().GetButton(Pages::SocialPageIndex)->Object();
  const SceneObject& mark = *button.Find("Face/Icon/News");
  Game.Tap(*Chat().Find("Bottom/Buttons/Lives/Enabled"));  // or the mark would tell him that he can ask
  Visit([](LiveTeam& teams) { teams.AskForLives(Other, 5); });
  Game.Run(0.5);
  EXPECT_TRUE(mark.IsActive());
  SocketService::Instance().Disconnect();
  Visit([](LiveTeam& teams) {
    for (int64_t helper = 2020; helper <= 2060; helper += 10)
      for (const int64_t target : {Other, GameServer::FirstPlayer}) teams.Help(helper, target);
  });
  Game.Run(1);
  EXPECT_FALSE(mark.IsActive());
}

TEST_F(TeamChatTest, LivesArriveWhereverThePlayerIs) {
  Game.Tap(*Chat().Find("Bottom/Buttons/Lives/Enabled"));
  Game.Run(0.5);
  EXPECT_THAT(Last(1), ElementsAre("You needs lives: 0/5"));
  EXPECT_TRUE(Chat().Find("Bottom/Buttons/Lives/Waiting")->IsActive());
  Pass(5);
  EXPECT_THAT(Last(1), ElementsAre("You needs lives: 1/5"));
  EXPECT_EQ(InboxService::Instance().GetCount(), 1);

  // Three hearts wait at the server when he presses play.
  const Kills kills(Game.Engine().Options().Data, [&] {
    Visit([](LiveTeam& teams) { teams.Lives[GameServer::FirstPlayer] = {{1, "A"}, {2, "B"}, {3, "C"}}; });
    Write("!late");
    Hear("x");
    Visit([](LiveTeam& teams) { teams.Help(Other, GameServer::FirstPlayer); });
    Game.Frame();
    SceneManager::Instance().OpenGameplayScene();
    Game.Run(1);
    Visit([](LiveTeam& teams) { teams.Pass(8); });
    Game.RunUntilSceneIsOpen();
  });
  EXPECT_EQ(InboxService::Instance().GetCount(), 5);
  kills.ForEach("ud.lvl1001", [](DatabaseService& database) {
    const auto count = SqlInteger(database.ExecuteObjectQuery("SELECT COUNT(*) FROM inbox"));
    EXPECT_TRUE(count == 1 || count == 5) << count;
  });
}

// A gift of 50 coins is paid once, even if its answer gets lost, its row disappears, or another phone has taken it.
TEST_F(TeamChatTest, AGiftIsGrantedOnce) {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  RivetPassEventDao::Instance().InsertEntity(std::make_shared<RivetPassEventEntity>(
      RivetPassEventEntity{.Id = 4, .StartTime = now - 60, .FinishTime = now + 36000}));
  const auto give = [&](int64_t sender) {
    Visit([&](LiveTeam& teams) {
      teams.Tell(*teams.TeamOf(sender),
                 fmt::format(R"({{"type":7,"uid":{},"name":"A","data":{{"passId":4,"recipients":[{}],"claimants":[],)"
                             R"("type":2,"amount":50}}}})",
                             sender, GameServer::FirstPlayer));
    });
    Game.Run(0.5);
  };
  const auto take = [&] {
    Rows().GetEntry(Rows().EntryCount() - 1).View()->Object().Find("Content/Take")->Get<ActionButton>()->Click();
    Game.Run(0.5);
  };
  auto& inventory = InventoryService::Instance();
  const int coins = inventory.Coins(), rows = Rows().EntryCount();
  give(Other);
  EXPECT_EQ(Rows().EntryCount(), rows) << "he has yet to hear of the season pass";
  inventory.SetCurrentLevel(LevelDependencies::RivetPass);
  give(Other);
  take();
  EXPECT_EQ(inventory.Coins(), coins + 50);
  take();
  EXPECT_EQ(inventory.Coins(), coins + 50);
  Workers::Instance().WaitUntilIdle();
  EXPECT_EQ(std::ranges::count(DeskAnalyticsLibrary::Instance().Events(), "RivetPassGiftClaim",
                               &AnalyticsLibrary::Event::Name),
            1)
      << "the season pass counts its gifts";

  // The answer is so late that nobody waits for it, and the next one says that he has it already.
  give(2020);
  Visit([](LiveTeam& teams) { teams.Line.NextIsLate = 60; });
  take();
  Game.Run(6);
  EXPECT_EQ(inventory.Coins(), coins + 50);
  take();
  EXPECT_EQ(inventory.Coins(), coins + 100);

  // This time the history says that he has it already.
  give(2030);
  Visit([](LiveTeam& teams) { teams.Line.NextIsLate = 60; });
  take();
  SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
  SocialService::Instance().TryConnectToSocial();
  Game.Run(1);
  EXPECT_EQ(inventory.Coins(), coins + 150);

  // Another phone was faster.
  give(2040);
  Visit([](LiveTeam& teams) { teams.TakeGift(GameServer::FirstPlayer, 2040, 0); });
  take();
  EXPECT_EQ(inventory.Coins(), coins + 150);

  // The same, and the history says so while the request is on its way.
  give(2045);
  Visit([](LiveTeam& teams) {
    teams.TakeGift(GameServer::FirstPlayer, 2045, 0);
    teams.Line.NextIsLate = 1;
  });
  UserChatBlockService::Instance().OnBlockedUsersListUpdated();  // asks for the history
  Game.Frame();
  Game.Frame();
  Visit([](LiveTeam& teams) { teams.Line.NextIsLate = 2; });
  take();
  Pass(4);
  EXPECT_EQ(inventory.Coins(), coins + 150);

  // The same after a request that could not be sent without a connection.
  give(2050);
  SocketService::Instance().Disconnect();
  take();
  Visit([](LiveTeam& teams) { teams.TakeGift(GameServer::FirstPlayer, 2050, 0); });
  SocketService::Instance().Disconnect();
  Game.Run(1);
  EXPECT_EQ(inventory.Coins(), coins + 150);
}

TEST_F(TeamChatTest, WhoseTeamIsGoneLooksForAnotherOne) {
  Game.Engine().NotifyPause(true);
  Game.Frame();
  Visit([](LiveTeam& teams) { teams.Teams.erase(LiveTeam::Sprockets); });
  Game.Engine().NotifyPause(false);
  Game.Run(10);
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::SearchTeam);
}

TEST_F(TeamChatTest, WhoHelpsGetsACoin) {
  Visit([](LiveTeam& teams) { teams.AskForLives(Other, 5); });
  Game.Run(0.5);
  const int coins = InventoryService::Instance().GetItemAmount(InventoryType::Coin);
  auto& row = Rows().GetEntry(Rows().EntryCount() - 1).View()->Object();
  Game.Tap(*row.Find("Content/Buttons/Help"));
  Game.Run(0.5);
  EXPECT_THAT(Last(1), ElementsAre("Hazel needs lives: 1/5"));
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Coin), coins + 1);
  Game.Tap(*row.Find("Content/Buttons/Helped"));
  Game.Run(0.5);
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Coin), coins + 1);

  Visit([](LiveTeam& teams) {
    teams.AskForLives(2020, 5);
    teams.TeamOf(2020)->LifeRequests.clear();
  });
  Game.Run(0.5);
  Game.Tap(*Rows().GetEntry(Rows().EntryCount() - 1).View()->Object().Find("Content/Buttons/Help"));
  Game.Run(0.5);
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Coin), coins + 1) << "he needs none any more";
}

TEST_F(TeamChatTest, ALossOfPowerTakesNothingThatTheChatHasHandedOut) {
  const auto kept = [&](const std::function<void()>& act, const std::string& rows) {
    const FreshFolder left;
    PowerCut power(Game.Engine().Options().Data, left);
    act();
    power.Happens();
    return SqlInteger(
        DatabaseService::OpenChecked(left / "ud.lvl1001")->ExecuteObjectQuery("SELECT COUNT(*) FROM " + rows));
  };
  const auto takeLives = [&] {
    Visit([](LiveTeam& teams) { teams.Lives[GameServer::FirstPlayer] = {{1, "A"}}; });
    LifeRequestService::Instance().ConsumeInbox();
    Game.Run(0.5);
  };
  const auto claimGift = [] {
    TeamGiftService::Instance().ClaimGift(std::make_shared<TeamGiftData>(ChatSender()), {});
  };
  EXPECT_EQ(kept(takeLives, "inbox"), 1);
  EXPECT_EQ(kept(claimGift, "user_properties WHERE key GLOB 'claim_*gift*'"), 1);
}
}  // namespace
}  // namespace game
