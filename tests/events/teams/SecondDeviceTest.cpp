// The same player on two devices: what one of them has claimed, the other one does not get as well.
#include <TeamBattle/getTeamBattleInfoResponseMessage.pb.h>
#include <TeamBattle/joinTeamBattleUserResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleClaimResponseMessage.pb.h>
#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <TeamChest/syncTeamChestClaimResponseMessage.pb.h>
#include <gtest/gtest.h>

#include "database/dao/UserPropertiesDao.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teamchest/TeamChestEventService.h"
#include "player/InventoryService.h"
#include "tests/backend/BackendWorld.h"
#include "tests/support/LiveEvent.h"

namespace game {
namespace {
constexpr int Id = 41, Team = 7, Player = 57;

struct OneOfTwoDevices : testing::Test {
  OneOfTwoDevices() {
    World.Scopes->CreateScope(ServiceScopeType::MainSceneScope);
    UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
    UserPropertiesDao::Instance().TeamId.Set(Team);
    InventoryService::Instance().SetCurrentLevel(40);
  }
  // Gives empty answers until the next request holds this message.
  void WaitFor(pb::MessageTypes asked) {
    auto& waiting = World.Server().Waiting;
    const auto isNext = [&] {
      return std::ranges::count(waiting.front().Request.messages(), asked, &pb::GenericMessage::type) > 0;
    };
    while (!waiting.empty() && !isNext()) {
      World.Server().Answer();
      World.Frame();
    }
    ASSERT_FALSE(waiting.empty()) << "nobody has asked";
  }
  void Answer(pb::MessageTypes asked, const google::protobuf::Message& answer) {
    ASSERT_NO_FATAL_FAILURE(WaitFor(asked));
    const pb::Request request = World.Server().Waiting.front().Request;
    pb::Response response = FakeServer::ReplyTo(request);
    for (int i = 0; i < request.messages_size(); ++i)
      if (request.messages(i).type() == asked) response.mutable_messages(i)->set_data(answer.SerializeAsString());
    World.Server().Answer(response);
    World.Frame();
  }
  void LoseAnswer(pb::MessageTypes asked) {
    ASSERT_NO_FATAL_FAILURE(WaitFor(asked));
    engine::WebResult lost;
    lost.State = engine::WebState::TimedOut;
    World.Server().End(lost);
    World.Frame();
  }
  int Won() const { return InventoryService::Instance().Coins() - _coins; }

  BackendWorld World{Player, {CONTENT_MADE, CONTENT_SOURCES}};

 private:
  const int _coins = InventoryService::Instance().Coins();
};

// Three steps of 10 pies, for 10, 20 and 40 coins.
struct TeamBattleOnTwoDevices : OneOfTwoDevices {
  static constexpr int Done = 0, NeedSync = 3;
  TeamBattleOnTwoDevices() {
    Battle().Initialize();
    LiveEvent{.Type = EventType::TeamBattle, .Data = R"({"segments": [{"steps": [
      {"target": 10, "rewards": [{"reward_type": 2, "amount": 10}]}, {"target": 10, "rewards": [{"reward_type": 2, "amount": 20}]},
      {"target": 10, "rewards": [{"reward_type": 2, "amount": 40}]}]}]})"}
        .Arrive();
    Tell<pb::JoinTeamBattleUserResponseMessage>(pb::JOIN_TEAM_BATTLE_USER_MSG, Done, 0);
  }
  static TeamBattleEventService& Battle() { return TeamBattleEventService::Instance(); }
  template <class Response>
  void Tell(pb::MessageTypes asked, int status, int claimedSteps) {
    Response answer;
    answer.set_status(status);
    auto& record = *answer.mutable_infometa();
    record.set_eventid(Battle().CurrentEventId());
    record.set_userprogress(30);
    record.set_isteamjoined(true);
    record.set_contributedteamid(Team);
    record.set_lastclaimedmarathonstep(claimedSteps);
    Answer(asked, answer);
  }
  void TellOfClaim(int status, int claimedSteps) {
    Tell<pb::SetTeamBattleClaimResponseMessage>(pb::SET_TEAM_BATTLE_CLAIM_MSG, status, claimedSteps);
  }
};
TEST_F(TeamBattleOnTwoDevices, AClaimThatComesTooLateBringsNothing) {
  Battle().TryClaimSteps({}, {});
  TellOfClaim(NeedSync, 3);
  EXPECT_EQ(Won(), 0);
  EXPECT_EQ(Battle().ClaimedSteps(), 3);
}
TEST_F(TeamBattleOnTwoDevices, ARecordThatIsOlderThanTheClaimTellsOfTheOtherDevice) {
  Battle().OnTimeHack();  // asks how the player stands
  Battle().TryClaimSteps({}, {});
  Tell<pb::GetTeamBattleInfoResponseMessage>(pb::GET_TEAM_BATTLE_INFO_MSG, Done, 2);
  TellOfClaim(Done, 3);
  EXPECT_EQ(Won(), 40);
}
TEST_F(TeamBattleOnTwoDevices, AClaimThatNeverLeftThePhoneBringsNothing) {
  Battle().OnTimeHack();
  Battle().TryClaimSteps({}, {});  // waits for its turn
  GameBackendService::Instance().ClearActiveCommands();
  Battle().OnTimeHack();
  Tell<pb::GetTeamBattleInfoResponseMessage>(pb::GET_TEAM_BATTLE_INFO_MSG, Done, 3);
  EXPECT_EQ(Won(), 0);
  EXPECT_EQ(Battle().ClaimedSteps(), 3);
}
TEST_F(TeamBattleOnTwoDevices, AnEarlierTryWhoseAnswerGotLostIsPaidOnce) {
  Battle().TryClaimSteps({}, {});
  LoseAnswer(pb::SET_TEAM_BATTLE_CLAIM_MSG);
  Battle().TryClaimSteps({}, {});
  TellOfClaim(NeedSync, 3);
  EXPECT_EQ(Won(), 70);
}
TEST_F(TeamBattleOnTwoDevices, AClaimIsPaidAlthoughAnotherTryWasRefusedMeanwhile) {
  Battle().TryClaimSteps({}, {});
  Battle().TryClaimSteps({}, {});  // the dialog was opened again
  TellOfClaim(NeedSync, 0);
  TellOfClaim(Done, 3);
  EXPECT_EQ(Won(), 70);
}
TEST_F(TeamBattleOnTwoDevices, ATryWhoseAnswerGotLostIsPaidAlthoughTheOneBeforeWasRefused) {
  Battle().TryClaimSteps({}, {});
  Battle().TryClaimSteps({}, {});
  TellOfClaim(NeedSync, 0);
  LoseAnswer(pb::SET_TEAM_BATTLE_CLAIM_MSG);
  Battle().OnTimeHack();
  Tell<pb::GetTeamBattleInfoResponseMessage>(pb::GET_TEAM_BATTLE_INFO_MSG, Done, 3);
  EXPECT_EQ(Won(), 70);
}
TEST_F(TeamBattleOnTwoDevices, ABattleThatWasJoinedOnTheOtherOneGoesOnHere) {
  const auto takeNext = [] {
    LiveEvent{.Type = EventType::TeamBattle, .Data = R"({"segments": [{}]})", .Id = Id + 1, .SecondsLeft = 9000}
        .Arrive();
  };
  const std::function<void()> moments[] = {takeNext, [] { Battle().OnFullSync(); }, [] { Battle().OnTimeHack(); }};
  for (const auto& askServer : moments) {
    TeamBattleMetaDao::Instance().RemoveEntry(Battle().CurrentEventId());
    askServer();
    constexpr int needSync = 2;
    Tell<pb::GetTeamBattleInfoResponseMessage>(pb::GET_TEAM_BATTLE_INFO_MSG, needSync, 0);
    EXPECT_EQ(Battle().UserProgress(), 30);
  }
}

// A chest of 50 coins, and another one of 60.
struct TeamChestOnTwoDevices : OneOfTwoDevices {
  static constexpr int Done = 0, AlreadyClaimed = 3;
  TeamChestOnTwoDevices() {
    Chest().Initialize();
    LiveEvent{.Type = EventType::TeamChest, .Data = R"({"segments": [{"chests": [
      {"target": 10, "rewards": [{"reward_type": 2, "amount": 50}]},
      {"target": 20, "rewards": [{"reward_type": 2, "amount": 60}]}]}]})"}
        .Arrive();
    TellClaimed(0);
  }
  static TeamChestEventService& Chest() { return TeamChestEventService::Instance(); }
  void TellClaimed(int chests) {
    pb::GetTeamChestInfoResponseMessage answer;
    answer.set_userclaimstate(chests);
    answer.set_contributedteamid(Team);
    answer.mutable_infometa()->set_teamprogress(20);
    auto& player = *answer.mutable_infometa()->add_chestmembers();
    player.set_userid(Player);
    player.set_progress(20);
    Answer(pb::GET_TEAM_CHEST_INFO_MSG, answer);
  }
  void TellOfClaim(int status) {
    pb::SyncTeamChestClaimResponseMessage answer;
    answer.set_commandstatus(status);
    Answer(pb::SYNC_TEAM_CHEST_CLAIM_MSG, answer);
  }
};
TEST_F(TeamChestOnTwoDevices, AChestIsPaidOnOneOfThem) {
  Chest().Claim(0, false, {}, {});
  TellOfClaim(AlreadyClaimed);
  EXPECT_EQ(Won(), 0);

  Chest().OnTimeHack();  // asks how the player stands
  Chest().Claim(1, false, {}, {});
  TellClaimed(0b11);
  TellOfClaim(Done);
  EXPECT_EQ(Won(), 0);
  EXPECT_TRUE(Chest().AreAllChestsClaimed());
}
TEST_F(TeamChestOnTwoDevices, AnEarlierTryWhoseAnswerGotLostIsPaidOnce) {
  Chest().Claim(0, false, {}, {});
  LoseAnswer(pb::SYNC_TEAM_CHEST_CLAIM_MSG);
  EXPECT_EQ(Won(), 0);
  Chest().OnTimeHack();
  TellClaimed(0b01);
  EXPECT_EQ(Won(), 50);
  Chest().Claim(0, false, {}, {});
  TellOfClaim(AlreadyClaimed);
  EXPECT_EQ(Won(), 50);
}
}  // namespace
}  // namespace game
