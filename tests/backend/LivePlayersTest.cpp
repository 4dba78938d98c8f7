// What the players of ./play --live see of their events, and of each other.
#include <Collection/getReceivedCardsMessage.pb.h>
#include <Collection/getReceivedCardsResponseMessage.pb.h>
#include <Collection/joinCollectionInfoMessage.pb.h>
#include <Collection/joinCollectionInfoResponseMessage.pb.h>
#include <Collection/sendCardMessage.pb.h>
#include <Collection/sendCardResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressResponseMessage.pb.h>
#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <TeamChest/syncTeamChestProgressMessage.pb.h>
#include <createTeamMessage.pb.h>
#include <createTeamResponseMessage.pb.h>
#include <getSeasonalLeaderboardResponseMessage.pb.h>
#include <getTeamInfoMessage.pb.h>
#include <getTeamInfoResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <joinTeamMessage.pb.h>
#include <joinTeamResponseMessage.pb.h>

#include "tests/backend/LiveServerTest.h"
#include "tests/support/TeamMember.h"

using namespace game;

namespace {
const std::filesystem::path Answers = std::filesystem::path(CONTENT_SOURCES).parent_path() / "tools/live/answers";

// Some request about that event. In every other field the player has reached or done something.
std::unique_ptr<google::protobuf::Message> About(int event, const char* name) {
  using google::protobuf::FieldDescriptor;
  const auto* kind = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(
      std::string("card.protobuf.messages.") + name);
  std::unique_ptr<google::protobuf::Message> message(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(kind)->New());
  const auto& fields = *message->GetReflection();
  for (int i = 0; i < kind->field_count(); ++i) {
    const FieldDescriptor* const field = kind->field(i);
    const int value = field->name() == "eventId" ? event : 3;
    if (field->is_repeated()) continue;
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32) fields.SetInt32(message.get(), field, value);
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64) fields.SetInt64(message.get(), field, value);
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_BOOL) fields.SetBool(message.get(), field, true);
  }
  return message;
}
TEST_F(LiveServerTest, EachEventBeginsCleanAfterTheLastOneOfItsKind) {
  using Messages = std::vector<std::pair<pb::MessageTypes, const char*>>;
  const struct {
    const char* Name;
    Messages Questions, Deeds;  // how the game asks about an event, and what the player does in it
  } cases[] = {
      {"item hunt",
       {{pb::JOIN_ITEM_HUNT_MSG, "JoinItemHuntMessage"}, {pb::GET_ITEM_HUNT_INFO_MSG, "GetItemHuntInfoMessage"}},
       {{pb::JOIN_ITEM_HUNT_CHALLENGE_MSG, "JoinItemHuntChallengeMessage"},
        {pb::SET_ITEM_HUNT_STATE_MSG, "SetItemHuntStateMessage"},
        {pb::CLAIM_ITEM_HUNT_MSG, "ClaimItemHuntMessage"}}},
      {"helmet rush",
       {{pb::JOIN_HELMET_RUSH_MSG, "JoinHelmetRushMessage"},
        {pb::GET_HELMET_RUSH_INFO_MSG, "GetHelmetRushInfoMessage"}},
       {{pb::SET_HELMET_RUSH_STATE_MSG, "SetHelmetRushStateMessage"}}},
      {"duck race",
       {{pb::DUCK_RACE_INFO_MSG, "DuckRaceInfoMessage"}},
       {{pb::JOIN_DUCK_RACE_MSG, "JoinDuckRaceMessage"}, {pb::SET_DUCK_RACE_STATE_MSG, "SetDuckRaceStateMessage"}}},
      {"jetpack ride",
       {{pb::GET_JETPACK_RIDE_INFO_MSG, "GetJetpackRideInfoMessage"}},
       {{pb::SET_JETPACK_RIDE_STATE_MSG, "SetJetpackRideStateMessage"}}},
      {"key challenge",
       {{pb::MARATHON_INFO_MSG, "MarathonInfoMessage"}},
       {{pb::SYNC_MARATHON_PROGRESS_MSG, "SyncMarathonProgressMessage"}}},
      {"team chest",
       {{pb::GET_TEAM_CHEST_INFO_MSG, "GetTeamChestInfoMessage"}},
       {{pb::SYNC_TEAM_CHEST_PROGRESS_MSG, "SyncTeamChestProgressMessage"},
        {pb::SYNC_TEAM_CHEST_CLAIM_MSG, "SyncTeamChestClaimMessage"}}},
      {"team battle",
       {{pb::JOIN_TEAM_BATTLE_USER_MSG, "JoinTeamBattleUserMessage"},
        {pb::GET_TEAM_BATTLE_INFO_MSG, "GetTeamBattleInfoMessage"}},
       {{pb::JOIN_TEAM_BATTLE_TEAM_MSG, "JoinTeamBattleTeamMessage"},
        {pb::SET_TEAM_BATTLE_PROGRESS_MSG, "SetTeamBattleProgressMessage"},
        {pb::SET_TEAM_BATTLE_CLAIM_MSG, "SetTeamBattleClaimMessage"}}}};
  Server.ReadAnswers(Answers);
  const TeamMember member(Server);
  const auto tell = [this](int event, const Messages& messages) {
    std::string answer;
    for (const auto& [type, name] : messages) answer = Tell(type, *About(event, name));
    return answer;
  };
  for (const auto& [name, questions, deeds] : cases) {
    const std::string clean = tell(8, questions), before = tell(7, questions);
    tell(7, deeds);
    EXPECT_NE(tell(7, questions), before) << name;
    EXPECT_EQ(tell(8, questions), clean) << name;
  }
}

// Two devices on one desk.
struct TwoPlayersOfTheLiveServer : LiveServerTest {
  static constexpr int64_t Ada = GameServer::FirstPlayer, Ben = Ada + 1;
  TwoPlayersOfTheLiveServer() {
    Server.ReadAnswers(Answers);
    for (const auto& [player, name] : {std::pair{Ada, "Ada"}, {Ben, "Ben"}}) {
      pb::SetNicknameMessage nickname;
      nickname.set_name(name);
      Send(pb::SET_NICKNAME_MSG, nickname, player);
    }
  }
  void Join(int64_t player, int64_t team) {
    pb::JoinTeamMessage join;
    join.set_teamid(team);
    EXPECT_EQ(Send<pb::JoinTeamResponseMessage>(pb::JOIN_TEAM_INFO_MSG, join, player).statuscode(), 0);
  }
  int64_t Found(int64_t player) {
    return Send<pb::CreateTeamResponseMessage>(pb::CREATE_TEAM_MSG, pb::CreateTeamMessage(), player).teamid();
  }
  // What the server says about a battle to a player who has brought so many pies.
  pb::TeamBattleInfoMeta Battle(int64_t player, int pies) {
    pb::SetTeamBattleProgressMessage progress;
    progress.set_eventid(7);
    progress.set_progress(pies);
    Tell(pb::JOIN_TEAM_BATTLE_USER_MSG, *About(7, "JoinTeamBattleUserMessage"), player);
    Tell(pb::JOIN_TEAM_BATTLE_TEAM_MSG, *About(7, "JoinTeamBattleTeamMessage"), player);
    return Send<pb::SetTeamBattleProgressResponseMessage>(pb::SET_TEAM_BATTLE_PROGRESS_MSG, progress, player)
        .infometa();
  }
};

TEST_F(TwoPlayersOfTheLiveServer, SeeInTheirTeamWhatTheOtherHasDone) {
  Join(Ada, LiveTeam::Sprockets);
  Join(Ben, LiveTeam::Sprockets);
  Server.Visit([](LiveWorld& world) { world.Player(Ben).State.mutable_inventory()->set_level(45); });
  pb::GetTeamInfoMessage which;
  which.set_teamid(LiveTeam::Sprockets);
  const auto team = Send<pb::GetTeamInfoResponseMessage>(pb::GET_TEAM_INFO_MSG, which).teamdata();
  EXPECT_EQ(team.teammembers().rbegin()->level(), 45);

  Battle(Ben, 12);
  const auto seen = Battle(Ada, 5);
  EXPECT_EQ(seen.users().rbegin()->progress(), 12);
  EXPECT_EQ(seen.teamprogress(), Battle(Ben, 12).teamprogress());

  pb::SyncTeamChestProgressMessage balls;
  balls.set_eventid(7);
  balls.set_progress(9);
  Tell(pb::SYNC_TEAM_CHEST_PROGRESS_MSG, balls, Ben);
  const auto chest =
      Send<pb::GetTeamChestInfoResponseMessage>(pb::GET_TEAM_CHEST_INFO_MSG, *About(7, "GetTeamChestInfoMessage"));
  EXPECT_EQ(chest.infometa().chestmembers().rbegin()->progress(), 9);
}

TEST_F(TwoPlayersOfTheLiveServer, BattleWithTeamsOfTheirOwn) {
  Found(Ada);
  const int64_t team = Found(Ben);
  Battle(Ben, 12);
  const auto teams = Battle(Ada, 5).teams();
  const auto found = std::ranges::find(teams, team, &pb::TeamBattleTeamMeta::teamid);
  ASSERT_NE(found, teams.end());
  EXPECT_EQ(found->progress(), 12);
}

TEST_F(TwoPlayersOfTheLiveServer, GetTheCardsThatTheySendEachOther) {
  pb::JoinCollectionInfoMessage join;
  join.set_collectionid(5);
  pb::SendCardMessage card;
  card.set_syncid(Send<pb::JoinCollectionInfoResponseMessage>(pb::JOIN_COLLECTION_INFO_MSG, join).syncid());
  card.set_receiveruserid(Ben);
  card.set_cardid(401);
  EXPECT_EQ(Send<pb::SendCardResponseMessage>(pb::SEND_CARD_MSG, card).status(), 0);
  const auto cards =
      Send<pb::GetReceivedCardsResponseMessage>(pb::GET_RECEIVED_CARDS_MSG, pb::GetReceivedCardsMessage(), Ben);
  ASSERT_EQ(cards.receivedcards_size(), 1);
  EXPECT_EQ(cards.receivedcards(0).cardid(), 401);
  EXPECT_EQ(cards.receivedcards(0).sendernickname(), "Ada");
}

TEST_F(TwoPlayersOfTheLiveServer, SpeakForThemselves) {
  const int64_t id = Found(Ada);
  Join(Ben, id);
  Server.Visit([&](LiveWorld& world) {
    LiveTeam& teams = LiveTeam::In(world);
    teams.Line.Notify = [](auto&&...) {};
    teams.Line.Guests[Ada] = 1;  // Ben has put his phone aside
    teams.Write(Ada, "Hello?");
    for (int i = 0; i < 50; ++i) teams.Pass(1);
    EXPECT_THAT(teams.Teams.at(id).Chat, testing::Not(testing::Contains(testing::HasSubstr(R"("type":0,"uid":1002)"))));
    teams.Leave(Ada);
    EXPECT_TRUE(teams.LedBy(Ben));
  });
}

TEST_F(TwoPlayersOfTheLiveServer, BothStandInTheRanks) {
  for (const int64_t player : {Ada, Ben}) {
    const auto ranks = Send<pb::GetSeasonalLeaderboardResponseMessage>(pb::GET_SEASONAL_LEADERBOARD_MSG,
                                                                       pb::SetNicknameMessage(), player);
    EXPECT_EQ(ranks.data().user().userid(), player);
  }
}
}  // namespace
