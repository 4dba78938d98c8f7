#include "social/chat/socket/SocketService.h"

#include <Socket/chatActionNotification.pb.h>
#include <Socket/consumeInboxResponse.pb.h>
#include <Socket/getChatStatusResponse.pb.h>
#include <Socket/helpLifeRequestResponse.pb.h>
#include <gmock/gmock.h>

#include "social/chat/socket/GameSocketService.h"
#include "tests/support/ServiceWorld.h"
#include "tests/support/Story.h"
#include "tests/support/TeamMember.h"

namespace game {
namespace {
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

struct TeamLineTest : testing::Test, Life {
  void Visit(const std::function<void(LiveTeam&)>& visit) {
    Server.Visit([&](LiveWorld& world) { visit(LiveTeam::In(world)); });
  }
  void Connect(int64_t team = LiveTeam::Sprockets) {
    Line.SetAuthenticationData(team, Server.Known().Token);
    Line.Connect();
    World.Run(0.1);
  }
  // Nobody waits for the server: it answers at once, or in the game's time.
  void Write(const std::string& text) {
    Socket.RequestSendChatMessage(text);
    World.Run(0.1);
  }

  GameServer Server;
  const TeamMember Player{Server, "Ada"};
  ServiceWorld World{Server.Settings()};
  SocketService& Line = SocketService::Instance();
  GameSocketService& Socket = GameSocketService::Instance();

 private:
  Subscription Tell(const Event<>& event, const char* what) {
    return const_cast<Event<>&>(event).Subscribe({this, [what] { Say(what); }});
  }
  const Subscription _heard[5] = {
      Tell(Line.OnTeamConnect, "connected"), Tell(Line.OnConnectionTimeout, "timed out"),
      Tell(Line.OnConnectionError, "error"), Tell(Line.OnTeamDisconnect, "disconnected"),
      Socket.OnChatActionNotificationReceive.Subscribe(
          {this, [](const socketpb::ChatActionNotification& news) { Say(news.action()); }})};
};

TEST_F(TeamLineTest, TheTeamAnswers) {
  Connect();
  EXPECT_THAT(Told(), ElementsAre("connected"));
  EXPECT_FALSE(Line.AuthenticationDataExist()) << "a token is for one line";
  Write("hello");
  EXPECT_THAT(Told(), IsEmpty()) << "the player knows what he has written";
  Visit([](LiveTeam& teams) { teams.Pass(6); });
  World.Frame();
  EXPECT_THAT(Told(), Contains(HasSubstr("Hello Ada!")));
  Socket.RequestChatStatus({this, [](const socketpb::GetChatStatusResponse* status) {
    for (const std::string& action : status->chat()) Say(action);
  }});
  World.Frame();
  EXPECT_THAT(Told(), Contains(HasSubstr("\"hello\"")));
}

TEST_F(TeamLineTest, TroubleIsHeardOnce) {
  Connect(LiveTeam::Full);
  EXPECT_THAT(Told(), ElementsAre("error")) << "another team";
  Connect();
  Write("!drop");
  EXPECT_THAT(Told(), ElementsAre("connected", "disconnected"));
  Connect();
  Write("!refuse");
  Connect();
  EXPECT_THAT(Told(), ElementsAre("connected", "disconnected", "error")) << "a new token takes the line's place";
  for (int i = 0; i < 2; ++i) {
    Line.SetAuthenticationData(LiveTeam::Sprockets, Server.Known().Token);
    Line.Connect();
  }
  EXPECT_THAT(Told(), ElementsAre("error")) << "whoever waits for a line hears that another token has taken its place";
  World.Run(0.1);
  Told();
  Line.Disconnect();
  Line.Disconnect();
  EXPECT_THAT(Told(), ElementsAre("disconnected"));
  Connect();
  Line.Reset();
  World.Run(1);
  EXPECT_THAT(Told(), ElementsAre("connected"));
}

TEST_F(TeamLineTest, WhoGetsNoAnswerIsToldAndAHandOutArrivesAllTheSame) {
  const auto help = [this] {
    Socket.HelpLifeRequest(2010, {this, [](const auto* answer) { Say(answer ? "answered" : "no answer"); }});
  };
  const auto consume = [this] {
    Socket.ConsumeInbox({this, [](const socketpb::ConsumeInboxResponse* inbox) {
      Say(inbox ? std::to_string(inbox->items_size()) + " lives" : "no answer");
    }});
  };
  help();
  World.Run(6);
  EXPECT_THAT(Told(), ElementsAre("no answer")) << "without a line";

  Connect();
  const auto answerLate = [this] {
    Visit([](LiveTeam& teams) {
      teams.Lives[GameServer::FirstPlayer] = {{2010, "Bolt"}, {2020, "Dot"}};
      teams.Line.NextIsLate = 8;
    });
  };
  const auto pass = [this](double seconds) {
    World.Run(seconds);
    Visit([&](LiveTeam& teams) { teams.Pass(seconds); });
    World.Frame();
  };
  answerLate();
  consume();
  pass(7);
  EXPECT_THAT(Told(), ElementsAre("connected", "no answer"));
  pass(2);
  EXPECT_THAT(Told(), ElementsAre("2 lives")) << "late, but he gets them";

  answerLate();
  consume();
  World.Frame();
  help();
  Socket.RequestChatStatus({this, [](const auto*) { Say("a chat that nobody sees"); }});
  Line.Disconnect();
  pass(1);
  EXPECT_THAT(Told(), ElementsAre("disconnected", "answered")) << "he gets his coin";
  // The player comes home, and is away again before anything has arrived.
  Connect();
  answerLate();
  consume();
  World.Frame();
  Line.Disconnect();
  Visit([](LiveTeam& teams) { teams.Pass(8); });
  World.Frame();
  EXPECT_THAT(Told(), ElementsAre("connected", "disconnected", "2 lives", "2 lives"))
      << "though the player is in a level";
  World.Run(6);
  EXPECT_THAT(Told(), IsEmpty());
}
}  // namespace
}  // namespace game
