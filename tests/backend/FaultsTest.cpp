// Whatever happens on the way to the server and back: every command ends once, and none that is stored gets lost.
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "backend/commands/SyncTosAcceptedTimeCommand.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "engine/desk/DeskDevice.h"
#include "tests/backend/BackendWorld.h"

using namespace game;

namespace {
constexpr int Question = pb::GET_TEAM_INFO_MSG, Report = pb::SYNC_TOS_ACCEPTED_TIME_MSG;

struct Fault {
  const char* Name;
  void (*Happens)(BackendWorld&);
  std::string Ends;  // of AskTeam
  int HeardReports;  // how often the stored command is sent until it is confirmed
};

WebResult Ended(WebState state) {
  WebResult result;
  result.State = state;
  return result;
}
template <WebState State>
void EndsAs(BackendWorld& world) {
  world.Server().End(Ended(State));
}
template <int Status>
void HasStatus(BackendWorld& world) {
  world.Server().Answer("<html>", Status);
}
template <pb::ResultCodes Code>
void HasResult(BackendWorld& world) {
  pb::Response response;
  response.set_resultcode(Code);
  world.Server().Answer(response);
}
// A sound answer, except for what `Change` does to its messages.
template <auto Change>
void Answers(BackendWorld& world) {
  auto response = FakeServer::ReplyTo(world.Server().Waiting.front().Request);
  Change(*response.mutable_messages());
  world.Server().Answer(response);
}
using Replies = google::protobuf::RepeatedPtrField<pb::GenericMessage>;
void SwapIds(Replies& replies) {
  replies[0].set_id(2);
  replies[1].set_id(1);
}
void NeverEnds(BackendWorld& world) {
  world.Server().IsDead = true;
  world.Run(12.9);
  ASSERT_EQ(world.Server().Waiting.size(), 1u);
  world.Run(0.2);
  world.Server().IsDead = false;
}

// AskTeam has the id 1, the stored command the id 2.
const Fault faults[] = {
    {"None", [](BackendWorld& world) { world.Server().Answer(); }, "answered ", 1},
    {"NotModifiedHasNoBody", [](BackendWorld& world) { world.Server().Answer("", 304); }, "UnsuccessfulReplyError ", 2},
    {"NoConnectionInTime", EndsAs<WebState::ConnectionTimedOut>, "HttpConnectionTimeout ", 2},
    {"NoAnswerInTime", [](BackendWorld& world) { world.Run(13.1); }, "HttpTimeout ", 2},
    {"NoEndInTime", NeverEnds, "InternalTimeout ", 2},
    {"ClosedConnection", EndsAs<WebState::Error>, "HttpError ", 2},
    {"Aborted", EndsAs<WebState::Aborted>, "HttpAborted ", 2},
    {"ServerBroken", HasStatus<500>, "UnsuccessfulReplyError ", 2},
    {"ServerAway", HasStatus<503>, "UnsuccessfulReplyError ", 2},
    {"NotFound", HasStatus<404>, "UnsuccessfulReplyError ", 2},
    {"Maintenance", HasResult<pb::RESULT_UNDER_MAINTENANCE>, "UnsuccessfulReplyError ", 2},
    {"Refused", HasResult<pb::RESULT_FAIL_PARSE_ERROR>, "UnsuccessfulReplyError ", 2},
    {"Throttled", HasResult<pb::RESULT_THROTTLE>, "UnsuccessfulReplyError ", 2},
    {"UnreadableAnswer", HasStatus<200>, "UnsuccessfulReplyError ", 2},
    {"EmptyAnswer", [](BackendWorld& world) { world.Server().Answer(""); }, "UnsuccessfulReplyError ", 2},
    {"MissingReplies", Answers<[](Replies& replies) { replies.Clear(); }>, "UnsuccessfulReplyError ", 1},
    {"MissingReport", Answers<[](Replies& replies) { replies.RemoveLast(); }>, "answered ", 1},
    {"DoubledReplies", Answers<[](Replies& replies) { replies.MergeFrom(Replies(replies)); }>, "answered ", 1},
    {"OtherOrder", Answers<[](Replies& replies) { replies.SwapElements(0, 1); }>, "answered ", 1},
    {"SwappedIds", Answers<SwapIds>, "UnsuccessfulReplyError ", 2},
    {"UnreadableReply", Answers<[](Replies& replies) { replies[0].set_data("\xff"); }>, "UnsuccessfulReplyError ", 1},
};

class FaultsTest : public testing::TestWithParam<Fault> {};
std::string NameOf(const testing::TestParamInfo<Fault>& info) {
  return info.param.Name;
}

TEST_P(FaultsTest, EveryCommandEndsOnceAndNoneIsLost) {
  BackendWorld world;
  world.IgnoreErrors();
  std::string ends;
  GameBackendService::Instance().Send(
      {std::make_shared<AskTeam>(ends), std::make_shared<SyncTosAcceptedTimeCommand>(3, 1800000000000)});
  ASSERT_EQ(world.Server().Heard, (std::vector<std::vector<int>>{{Question, Report}}));
  GetParam().Happens(world);
  EXPECT_EQ(ends, GetParam().Ends);
  EXPECT_EQ(PriorityCommandMetaDao::Instance().GetAllEntries().size(), size_t(GetParam().HeardReports - 1));

  // The next request gets a sound answer.
  ends.clear();
  GameBackendService::Instance().Send(std::make_shared<AskTeam>(ends));
  world.AnswerAll();
  EXPECT_EQ(ends, "answered ");
  EXPECT_TRUE(PriorityCommandMetaDao::Instance().GetAllEntries().empty());
  int heard = 0;
  for (const auto& request : world.Server().Heard) heard += int(std::ranges::count(request, Report));
  EXPECT_EQ(heard, GetParam().HeardReports);
}
INSTANTIATE_TEST_SUITE_P(, FaultsTest, testing::ValuesIn(faults), NameOf);

// If the server refuses a request for what it holds, only one of the questions in it may be bad. The stored command that
// has led them is sent afterwards.
TEST(QuestionsTest, OneThatTheServerCannotBearFailsAlone) {
  const struct {
    void (*Happens)(BackendWorld&);
    std::string Ends;
    bool IsAskedApart;
  } table[] = {{HasStatus<500>, "UnsuccessfulReplyError answered ", true},
               {HasResult<pb::RESULT_FAIL_PARSE_ERROR>, "UnsuccessfulReplyError answered ", true},
               {HasStatus<503>, "UnsuccessfulReplyError UnsuccessfulReplyError ", false},
               {HasResult<pb::RESULT_THROTTLE>, "UnsuccessfulReplyError UnsuccessfulReplyError ", false},
               {NeverEnds, "InternalTimeout InternalTimeout ", false}};
  for (const auto& [happens, expected, isAskedApart] : table) {
    SCOPED_TRACE(expected);
    BackendWorld world;
    world.IgnoreErrors();
    std::string first, ends;
    GameBackendService::Instance().Send(std::make_shared<AskTeam>(first));
    DeskDevice::Instance().SetNetwork(Reachability::None);
    GameBackendService::Instance().Send(std::make_shared<SyncTosAcceptedTimeCommand>(3, 1));
    DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
    for (int i = 0; i < 2; ++i) GameBackendService::Instance().Send(std::make_shared<AskTeam>(ends));
    world.Server().Answer();
    world.Frame();
    happens(world);
    world.Frame();
    if (isAskedApart) happens(world);
    world.Frame();
    world.AnswerAll();
    EXPECT_EQ(ends, expected);
    std::vector<std::vector<int>> heard{{Question}, {Report, Question, Question}};
    if (isAskedApart) heard.insert(heard.end(), {{Question}, {Question}, {Report}});
    EXPECT_EQ(world.Server().Heard, heard);
  }
}

// Many faults and kills in random order.
TEST(RandomFaults, EveryStoredCommandIsConfirmedOnce) {
  BackendWorld world;
  world.IgnoreErrors();
  std::mt19937 random(7);
  std::multiset<int> confirmed;
  std::string ends;
  constexpr int reports = 200;
  const auto answer = [&] {
    for (const auto& message : world.Server().Waiting.front().Request.messages()) {
      pb::SyncTosAcceptedTimeMessage report;
      if (message.type() == Report && report.ParseFromString(message.data())) confirmed.insert(report.tosid());
    }
    world.Server().Answer();
  };
  for (int sent = 0; sent < reports;) {
    if (random() % 3 == 0) GameBackendService::Instance().Send(std::make_shared<SyncTosAcceptedTimeCommand>(++sent, 1));
    if (random() % 3 == 0) GameBackendService::Instance().Send(std::make_shared<AskTeam>(ends));
    if (random() % 50 == 0) world.KillAndStart();
    if (random() % 50 == 0) GameBackendService::Instance().ClearActiveCommands();
    DeskDevice::Instance().SetNetwork(random() % 5 ? Reachability::LocalNetwork : Reachability::None);
    if (!world.Server().Waiting.empty()) {
      constexpr void (*faultsOnTheWay[])(BackendWorld&) = {EndsAs<WebState::Error>, EndsAs<WebState::TimedOut>,
                                                           HasStatus<500>,          HasStatus<200>,
                                                           HasStatus<503>,          HasResult<pb::RESULT_FAIL_GENERIC>};
      random() % 2 ? answer() : faultsOnTheWay[random() % std::size(faultsOnTheWay)](world);
    }
    world.Frame();
  }
  // Commands that have failed too often are sent again after the next start.
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  world.KillAndStart();
  GameBackendService::Instance().Send(std::make_shared<AskTeam>(ends));
  while (!world.Server().Waiting.empty()) {
    answer();
    world.Frame();
  }
  for (int report = 1; report <= reports; ++report) EXPECT_EQ(confirmed.count(report), 1u) << report;
}
}  // namespace
