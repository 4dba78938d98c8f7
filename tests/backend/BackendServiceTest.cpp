#include "backend/BackendService.h"

#include <ItemHunt/joinItemHuntChallengeMessage.pb.h>
#include <Merge/setMergeStateMessage.pb.h>
#include <gmock/gmock.h>

#include "backend/commands/SyncTosAcceptedTimeCommand.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "events/jetpackride/JetpackRideCommands.h"
#include "modes/merge/MergeCommands.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "tests/backend/BackendWorld.h"

using namespace game;
using testing::ElementsAre;

namespace {
constexpr int Question = pb::GET_TEAM_INFO_MSG, Report = pb::SYNC_TOS_ACCEPTED_TIME_MSG;

void Send(std::shared_ptr<Command> command) {
  GameBackendService::Instance().Send(std::move(command));
}
void SendReport(int tosId, int64_t time = 1) {
  Send(std::make_shared<SyncTosAcceptedTimeCommand>(tosId, time));
}
std::vector<std::string> StoredTexts() {
  std::vector<std::string> texts;
  for (const auto& row : PriorityCommandMetaDao::Instance().GetAllEntries()) texts.push_back(row->Data);
  return texts;
}

TEST(BackendService, SaysWhoAsksAndWhat) {
  BackendWorld world;
  auto& player = UserPropertiesDao::Instance();
  player.SetToken("t57");
  player.SyncId.Set(8);
  std::string ends;
  Send(std::make_shared<AskTeam>(ends));
  const auto& [number, http, request, done, since] = world.Server().Waiting.front();
  EXPECT_EQ(http.Method + " " + http.Url, "POST https://server.example/app/lcommand");
  EXPECT_EQ(http.Headers,
            (WebHeaders{{"Accept", "application/x-protobuf"}, {"Content-Type", "application/x-protobuf"}}));
  EXPECT_EQ(http.ConnectTimeout, 5);
  EXPECT_EQ(http.Timeout, 13);
  EXPECT_TRUE(http.TakesPacked);
  EXPECT_EQ(request.user().userid(), 57);
  EXPECT_EQ(request.user().token(), "t57");
  EXPECT_EQ(request.syncid(), 8);
  EXPECT_EQ(request.deviceid(), player.DeviceId());
  EXPECT_EQ(request.messages(0).id(), 1);
  EXPECT_EQ(request.messages(0).version(), "1.0.0");

  // With a negative sync id the known one stays.
  world.Server().Answer();
  EXPECT_EQ(player.SyncId(), 9);
  Send(std::make_shared<AskTeam>(ends));
  auto reply = FakeServer::ReplyTo(world.Server().Waiting.front().Request);
  reply.set_syncid(-1);
  world.Server().Answer(reply);
  EXPECT_EQ(player.SyncId(), 9);
}

TEST(BackendService, TheMostPatientCommandDecidesForItsGroup) {
  BackendWorld world;
  std::string ends;
  Send(std::make_shared<AskTeam>(ends, CommandRules{.TimeoutInSeconds = 4}));
  EXPECT_EQ(world.Server().Waiting.front().Http.Url, "https://server.example/app/command");
  world.Server().Answer();
  GameBackendService::Instance().Send(
      {std::make_shared<AskTeam>(ends, CommandRules{.TimeoutInSeconds = 33}), std::make_shared<AskTeam>(ends)});
  EXPECT_EQ(world.Server().Waiting.front().Http.Url, "https://server.example/app/lcommand");
  EXPECT_EQ(world.Server().Waiting.front().Http.Timeout, 33);
  world.Server().Answer();
}

TEST(BackendService, QuestionsThatWaitTogetherTravelTogether) {
  BackendWorld world;
  std::string ends;
  const auto ask = [&ends] { Send(std::make_shared<AskTeam>(ends)); };
  for (int i = 0; i < 4; ++i) ask();                     // the first one leaves at once
  Send(std::make_shared<GetJetpackRideInfoCommand>(7));  // joins the ride
  ask();
  world.Server().Answer();
  world.Frame();
  world.Server().Answer();
  for (const char* acted :
       {"answered answered ", "answered answered answered ", "answered answered answered answered "}) {
    EXPECT_EQ(ends, acted);
    EXPECT_THAT(world.Server().Heard, ElementsAre(ElementsAre(Question), ElementsAre(Question, Question, Question)));
    ask();
    world.Frame();
  }
  EXPECT_THAT(world.Server().Heard.back(), ElementsAre(pb::GET_JETPACK_RIDE_INFO_MSG));
  EXPECT_EQ(BackendService::Instance().GetMessageQueue().size(), 4u);
}

// Neither a stored command nor a question that cannot be written keeps the others from being asked.
TEST(BackendService, WhatCannotBeWrittenBlocksNobody) {
  struct Tell : StoredCommandOf<PriorityCommandType::SyncTosAcceptedTimeCommand, pb::SYNC_TOS_ACCEPTED_TIME_MSG,
                                pb::SyncTosAcceptedTimeMessage, NoBody> {
    std::span<const StoredField> Fields() const override { return {}; }
    void FillLate(Request&) const override { throw std::runtime_error("no report"); }
    void OnReply(const Answer&) override {}
    void OnFailure(ReplyReason) override {}
  };
  struct Ask : CommandOf<pb::GET_TEAM_INFO_MSG, pb::GetTeamInfoMessage, NoBody> {
    explicit Ask(std::string& ends) : Ends(ends) {}
    void FillLate(Request&) const override { throw std::runtime_error("no question"); }
    void OnReply(const Answer&) override {}
    void OnFailure(ReplyReason reason) override { Ends += EnumText(reason) + " "; }
    std::string& Ends;
  };
  BackendWorld world;
  world.IgnoreErrors();
  std::string ends;
  Send(std::make_shared<AskTeam>(ends));
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Send(std::make_shared<Tell>());
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  Send(std::make_shared<AskTeam>(ends));
  Send(std::make_shared<Ask>(ends));
  Send(std::make_shared<AskTeam>(ends));
  for (int i = 0; i < 5; ++i, world.Frame()) world.AnswerAll();
  EXPECT_EQ(ends, "answered answered HttpAborted answered ");
}

TEST(BackendService, SpreadsTheReactionsOfAGroup) {
  BackendWorld world;
  std::string ends;
  CommandList commands;
  for (int i = 0; i < 3; ++i) commands.push_back(std::make_shared<AskTeam>(ends));
  GameBackendService::Instance().Send(commands, {0, 0.01f});
  world.Server().Answer();
  EXPECT_EQ(ends, "answered ");
  world.Frame();
  EXPECT_EQ(ends, "answered answered ");
  world.Frame();
  EXPECT_EQ(ends, "answered answered answered ");
}

TEST(BackendService, NothingTravelsAgainWhileItsAnswerWaits) {
  BackendWorld world;
  std::string ends;
  GameBackendService::Instance().Send(
      {std::make_shared<AskTeam>(ends), std::make_shared<SyncTosAcceptedTimeCommand>(3, 1)}, OneEachFrame);
  world.Server().Answer();
  Send(std::make_shared<AskTeam>(ends));
  world.Frame();
  EXPECT_TRUE(StoredTexts().empty());
  world.Frame();
  world.AnswerAll();
  EXPECT_THAT(world.Server().Heard, ElementsAre(ElementsAre(Question, Report), ElementsAre(Question)));
  EXPECT_EQ(ends, "answered answered ");
}

TEST(BackendService, AnswersCountOnlyForWhatTheirCommandIsBoundTo) {
  struct Case {
    CommandRules Rules;
    std::function<void(BackendWorld&)> Meanwhile;
  };
  const auto signIn = [](BackendWorld&) { DatabaseHelperService::Instance().OpenUserDatabase(58); };
  const auto pause = [](BackendWorld& world) {
    world.Engine().NotifyPause(true);
    world.Frame();
  };
  const auto reopenScene = [](BackendWorld& world) {
    world.Scopes->DestroyScope(ServiceScopeType::MainSceneScope);
    world.Scopes->CreateScope(ServiceScopeType::MainSceneScope);
  };
  const Case cases[] = {
      {{.UserIdBound = true}, signIn},
      {{.FocusCounterBound = true}, pause},
      {{.ScopeIdBound = ServiceScopeType::MainSceneScope}, reopenScene},
  };
  for (const Case& each : cases) {
    BackendWorld world;
    world.Scopes->CreateScope(ServiceScopeType::MainSceneScope);
    std::string ends;
    const auto ask = [&] {
      GameBackendService::Instance().Send(
          {std::make_shared<AskTeam>(ends, each.Rules), std::make_shared<AskTeam>(ends)});
    };
    ask();
    world.Server().Answer();
    ask();
    each.Meanwhile(world);
    world.Server().Answer();
    EXPECT_EQ(ends, "answered answered BoundError answered ");
  }
}

// On a phone, a frame goes on after the sleep before the network is read again.
TEST(BackendService, AnAnswerThatComesWhileTheGameSleepsIsRead) {
  BackendWorld world;
  world.Server().IsDead = true;
  std::string ends;
  Send(std::make_shared<AskTeam>(ends));
  world.Frame(3600);
  ASSERT_EQ(ends, "");
  world.Server().Answer();
  EXPECT_EQ(ends, "answered ");
}

TEST(BackendService, WhoIsCancelledMayAskAgain) {
  struct Stubborn : CommandOf<pb::GET_TEAM_INFO_MSG, NoBody, NoBody> {
    explicit Stubborn(int tries) : Tries(tries) {}
    void OnReply(const Answer&) override {}
    void OnFailure(ReplyReason) override {
      if (Tries) Send(std::make_shared<Stubborn>(Tries - 1));
    }
    int Tries;
  };
  BackendWorld world;
  for (int i = 0; i < 3; ++i) Send(std::make_shared<Stubborn>(1));
  GameBackendService::Instance().ClearActiveCommands();
  world.Frame();
  EXPECT_EQ(world.Server().Waiting.size(), 1u);
  EXPECT_EQ(BackendService::Instance().GetMessageQueue().size(), 2u);
  world.AnswerAll();
  EXPECT_THAT(world.Server().Heard,
              ElementsAre(ElementsAre(Question), ElementsAre(Question), ElementsAre(Question, Question)));
}

TEST(StoredCommands, LeadTheFirstRequestAfterAKill) {
  BackendWorld world;
  DeskDevice::Instance().SetNetwork(Reachability::None);
  SendReport(3, 111);
  SendReport(4, 222);
  SendReport(3, 333);  // in place of the first
  EXPECT_THAT(StoredTexts(), ElementsAre(R"({"tos_id":4,"accepted_time":222})", R"({"tos_id":3,"accepted_time":333})"));
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);

  // The game is killed before the answer, and then updated to a version that does not know one of the stored commands.
  std::string ends;
  Send(std::make_shared<AskTeam>(ends));
  world.KillAndStart();
  const auto row = std::make_shared<PriorityCommandMetaEntity>();
  row->Type = PriorityCommandType(99);
  PriorityCommandMetaDao::Instance().InsertEntity(row);
  world.ExpectError("The stored command 4 of type 99 cannot be read");
  Send(std::make_shared<AskTeam>(ends));
  EXPECT_THAT(world.Server().Heard,
              ElementsAre(ElementsAre(Report, Report, Question), ElementsAre(Report, Report, Question)));
  pb::SyncTosAcceptedTimeMessage second;
  second.ParseFromString(world.Server().Waiting.front().Request.messages(1).data());
  EXPECT_EQ(second.tosid(), 3);
  EXPECT_EQ(second.acceptedtime(), 333);
  world.AnswerAll();
  EXPECT_EQ(ends, "answered ");
  EXPECT_EQ(StoredTexts().size(), 1u);
}

// The next player who signs in neither sends them nor loses his own.
TEST(StoredCommands, BelongToTheirPlayer) {
  BackendWorld world;
  std::string ends;
  SendReport(3);
  DatabaseHelperService::Instance().OpenUserDatabase(58);
  SendReport(4);
  world.Server().Answer();  // to the command of player 57
  EXPECT_EQ(StoredTexts().size(), 1u) << "the second one's row has the same number";
  world.Frame();
  EXPECT_THAT(world.Server().Heard, ElementsAre(ElementsAre(Report), ElementsAre(Report)));
  world.AnswerAll();
  EXPECT_TRUE(StoredTexts().empty());
}

TEST(StoredCommands, OneThatTheServerCannotBearBlocksNobody) {
  BackendWorld world;
  world.IgnoreErrors();
  DeskDevice::Instance().SetNetwork(Reachability::None);
  for (const int tos : {1, 666, 2}) SendReport(tos);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  int refused = 0;
  std::string ends;
  const auto answer = [&] {
    while (!world.Server().Waiting.empty()) {
      const bool isBearable = world.Server().Waiting.front().Http.Body.find("\x08\x9a\x05") == std::string::npos;
      isBearable ? world.Server().Answer() : world.Server().Answer("", 500);
      refused += !isBearable;
      world.Frame();
    }
  };
  GameBackendService::Instance().Ping();
  answer();
  EXPECT_FALSE(GameBackendService::Instance().IsPingNeeded) << "only the first request suffers";
  for (int i = 0; i < 8; ++i) {
    Send(std::make_shared<AskTeam>(ends));
    answer();
  }
  EXPECT_EQ(ends.find("Error"), ends.npos);
  EXPECT_EQ(refused, 4);
  EXPECT_THAT(StoredTexts(), ElementsAre(R"({"tos_id":666,"accepted_time":1})"));
}

TEST(StoredCommands, AreToldAsSoonAsABusyServerHasTime) {
  BackendWorld world;
  world.IgnoreErrors();
  SendReport(3);
  std::string ends;
  for (int i = 0; i < 8; ++i) {
    const bool isReport = world.Server().Waiting.front().Request.messages(0).type() == Report;
    isReport ? world.Server().Answer("", 429) : world.Server().Answer();
    world.Frame();
    Send(std::make_shared<AskTeam>(ends));
  }
  world.AnswerAll();
  EXPECT_TRUE(StoredTexts().empty());
}

TEST(StoredCommands, ClaimsFollowTheirPrizesAlsoWhenEachIsSentByItself) {
  BackendWorld world;
  world.IgnoreErrors();
  InventorySync::OnTold(InventorySync::Snapshot());
  SendReport(3);
  world.Server().Answer("", 500);
  std::string ends;
  Send(std::make_shared<AskTeam>(ends));
  pb::SetMergeStateMessage claim;
  claim.set_eventid(4);
  Send(std::make_shared<SetMergeStateCommand>(claim));
  world.Server().Answer();  // between the claim and its prize
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 5);
  world.Frame();
  world.Server().Answer();
  world.Frame();
  world.Server().Answer("", 500);  // to the inventory
  Send(std::make_shared<AskTeam>(ends));
  world.AnswerAll();
  world.Run(38);
  world.AnswerAll();
  constexpr int Inventory = pb::SYNC_INVENTORY_MSG, Claim = pb::SET_MERGE_STATE_MSG;
  EXPECT_THAT(world.Server().Heard,
              ElementsAre(ElementsAre(Report), ElementsAre(Question), ElementsAre(Report), ElementsAre(Inventory),
                          ElementsAre(Question), ElementsAre(Inventory), ElementsAre(Claim)));
}

TEST(StoredCommands, AlsoFollowAGroupWhoseReactionsAreSpread) {
  BackendWorld world;
  world.IgnoreErrors();
  SendReport(3);
  world.Server().Answer("", 500);
  std::string ends;
  GameBackendService::Instance().Send({std::make_shared<AskTeam>(ends), std::make_shared<AskTeam>(ends)}, {0, 0.01f});
  world.AnswerAll();
  EXPECT_EQ(ends, "answered answered ");
  world.Frame();
  world.AnswerAll();
  EXPECT_TRUE(StoredTexts().empty());
}

TEST(StoredForm, KeepsEveryKindOfField) {
  using M = pb::SetMergeStateMessage;
  constexpr StoredField fields[] = {{"event_id", M::kEventIdFieldNumber, StoredField::Identity},
                                    {"is_completed", M::kIsCompletedFieldNumber},
                                    {"board_data", M::kBoardDataFieldNumber},
                                    {"energy_count", M::kEnergyCountFieldNumber}};
  M message;
  message.set_eventid(5'000'000'000);
  message.set_iscompleted(true);
  message.set_boarddata("\"ü\"");
  const std::string text = StoredForm::Write(message, fields);
  EXPECT_EQ(text, R"({"event_id":5000000000,"is_completed":true,"board_data":"\"ü\"","energy_count":0})");
  M read;
  EXPECT_TRUE(StoredForm::Read(text, fields, read));
  EXPECT_TRUE(Equal(read, message));
  EXPECT_TRUE(StoredForm::HaveSameIdentity(read, message, fields));
  EXPECT_FALSE(StoredForm::HaveSameIdentity(M(), message, fields));
  constexpr StoredField twoParts[] = {fields[0], {"energy_count", M::kEnergyCountFieldNumber, StoredField::Identity}};
  read.set_energycount(1);
  EXPECT_FALSE(StoredForm::HaveSameIdentity(read, message, twoParts));

  EXPECT_TRUE(StoredForm::Read(R"({"energy_count":3})", fields, read)) << "earlier versions had fewer keys";
  for (const char* broken : {"", "[]", R"({"event_id":"x"})", R"({"event_id":)"})
    EXPECT_FALSE(StoredForm::Read(broken, fields, read)) << broken;
}

TEST(StoredForm, PutsTheFieldsOfARecordBesideTheOthers) {
  using M = pb::JoinItemHuntChallengeMessage;
  constexpr auto variant = [] {
    static constexpr StoredField fields[] = {{"ab_variant_id", pb::FeatureVariantData::kAbVariantIdFieldNumber},
                                             {"segment_name", pb::FeatureVariantData::kSegmentNameFieldNumber}};
    return std::span<const StoredField>(fields);
  };
  constexpr StoredField fields[] = {{"event_id", M::kEventIdFieldNumber},
                                    {"", M::kFeatureVariantDataFieldNumber, StoredField::Kept, variant}};
  M message, read;
  message.set_eventid(7);
  message.mutable_featurevariantdata()->set_abvariantid("3");
  message.mutable_featurevariantdata()->set_segmentname("new");
  const std::string text = StoredForm::Write(message, fields);
  EXPECT_EQ(text, R"({"event_id":7,"ab_variant_id":"3","segment_name":"new"})");
  EXPECT_TRUE(StoredForm::Read(text, fields, read));
  EXPECT_TRUE(Equal(read, message));
}
}  // namespace
