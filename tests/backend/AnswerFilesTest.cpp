// What ./play --live says: the stand-in game server with files of answers.
#include <duckRaceInfoResponseMessage.pb.h>
#include <getTeamInfoMessage.pb.h>
#include <getTeamInfoResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <pingResponseMessage.pb.h>
#include <request.pb.h>
#include <setNicknameMessage.pb.h>

#include "engine/files/Files.h"
#include "engine/web/WebClient.h"
#include "tests/backend/LiveServerTest.h"
#include "tests/support/Story.h"
#include "tools/live/LivePage.h"

using namespace game;
using engine::WebResult;

namespace {
const std::filesystem::path Project = std::filesystem::path(CONTENT_SOURCES).parent_path();

struct AnswerFilesTest : LiveServerTest {
  void Write(const std::string& name, const std::string& text) { engine::WriteFile(Folder / name, text); }
  WebResult Get(const std::string& path, engine::WebHeaders headers = {}) {
    return Ask({.Method = "GET", .Url = path, .Body = {}, .Headers = std::move(headers), .SaveTo = {}});
  }

  const std::filesystem::path Folder = World.Folder() / "answers";
};

TEST_F(AnswerFilesTest, TheExampleOfThePageWorks) {
  const std::string page = engine::ReadFile(Project / "docs/backend.md").value();
  const size_t from = page.find("```json\n{\"answers\"") + 8;
  Write("teams.json", page.substr(from, page.find("```", from) - from));
  Write("pack.zip", "0123456789");
  Server.ReadAnswers(Folder);

  pb::GetTeamInfoMessage team;
  team.set_teamid(77);
  const auto reply = Send<pb::GetTeamInfoResponseMessage>(pb::GET_TEAM_INFO_MSG, team).teamdata().teammetadata();
  EXPECT_EQ(reply.name(), "The Sprockets");
  EXPECT_EQ(reply.teamid(), 77);
  EXPECT_THAT(Server.Settings({{"Settings/Packs.json", R"({"Kept": 1})"}})["Settings/Packs.json"],
              testing::AllOf(testing::HasSubstr(Server.Url() + "pack.zip"), testing::HasSubstr("Kept")));

  EXPECT_EQ(Get("variants.json?v=2").Body, "[]");
  EXPECT_EQ(Get("gone").Status, 404);
  const struct {
    const char *Range, *Body;
    int Status;
  } parts[] = {{"2-4", "234", 206}, {"7-", "789", 206}, {"8-99", "89", 206}, {"-3", "789", 206}, {"10-", "", 416}};
  for (const auto& part : parts) {
    const auto result = Get("pack.zip", {{"Range", std::string("bytes=") + part.Range}});
    EXPECT_EQ(result.Status, part.Status) << part.Range;
    EXPECT_EQ(result.Body, part.Body) << part.Range;
  }
}

TEST_F(AnswerFilesTest, TimesCountersAndWhatThePlayerHasStored) {
  Server.ReadAnswers(Project / "tools/live/answers");
  pb::SetNicknameMessage nickname;
  nickname.set_name("Cog");
  EXPECT_EQ(Send(pb::PING_MSG).nickname(), "");
  Send(pb::SET_NICKNAME_MSG, nickname);
  EXPECT_EQ(Send(pb::PING_MSG).nickname(), "Cog");
  EXPECT_GT(Send(pb::PING_MSG).secondssinceepoch(), 0) << "the server's own answer stays";

  Write("race.json", R"({"answers": {"DUCK_RACE_INFO_MSG": {"DuckRaceInfoResponseMessage": {"info":
    {"startTime": "-1h", "endTime": "+2d", "eventId": "#DUCK_RACE_INFO_MSG"}}}}})");
  Server.ReadAnswers(Folder);
  Send(pb::DUCK_RACE_INFO_MSG);
  const auto race = Send<pb::DuckRaceInfoResponseMessage>(pb::DUCK_RACE_INFO_MSG).info();
  EXPECT_EQ(race.endtime() - race.starttime(), 49 * 3600);
  EXPECT_EQ(race.eventid(), 2);
}

TEST_F(AnswerFilesTest, AnswersAreLostLateAndRefusedInTurn) {
  Write("trouble.json", R"({"pages": {"/a": {"body": "fine"}}, "mishaps": {
    "/a": [{"status": 503}, {"status": 0}, {"seconds": 8}, {"seconds": 60}, {}],
    "DUCK_RACE_INFO_MSG": [{"answer": {"DuckRaceInfoResponseMessage": {"info": {"eventId": 9}}}}, {}]}})");
  Server.ReadAnswers(Folder);
  static double start;
  const auto tell = [](const WebResult& result) {
    const double wait = engine::Clock::Instance().RealTime() - start;
    Say(fmt::format("{:.0f} s: {} {}", wait, NameOf(result.State), result.Status));
  };
  for (int i = 0; i < 6; ++i) {
    start = engine::Clock::Instance().RealTime();
    engine::WebClient::Instance().Send({.Url = Server.Url() + "a", .Body = {}, .Headers = {}, .SaveTo = {}}, tell);
    World.Run(11);
  }
  EXPECT_THAT(Told(), testing::ElementsAre("0 s: Finished 503", "0 s: Error 0", "8 s: Finished 200", "10 s: TimedOut 0",
                                           "0 s: Finished 200", "0 s: Finished 503"));
  for (const int id : {9, 0, 9})
    EXPECT_EQ(Send<pb::DuckRaceInfoResponseMessage>(pb::DUCK_RACE_INFO_MSG).info().eventid(), id);
}

struct Orders {
  std::string Paid;
};
const Listed<LivePage> Bills{{"/bill/*", [](const LiveRequest& request, LiveWorld& world) {
  auto& paid = world.Records.Of<Orders>().Paid;
  paid += request.Method + request.Path.substr(5) + request.Query.at("by") + request.Body;
  return AnswerFiles::Page{.Status = 201, .Body = paid, .Headers = {{"X-Kind", "bill"}}};
}}};
TEST_F(AnswerFilesTest, FeaturesWorkOutPagesAndRememberWhatWasAsked) {
  EXPECT_EQ(Get("bill/7?by=%41da+L&").Body, "GET/7Ada L");
  const auto result = Ask({.Method = "POST", .Url = "bill/8?a=1&by=", .Body = "!", .Headers = {}, .SaveTo = {}});
  EXPECT_EQ(result.Body, "GET/7Ada LPOST/8!");
  EXPECT_EQ(result.Status, 201);
  EXPECT_EQ(result.Header("x-kind"), "bill");
  EXPECT_EQ(Get("bill/8/9").Status, 404);
}

TEST_F(AnswerFilesTest, AMistakeIsToldWithItsFile) {
  for (
      const char* text :
      {"{", R"({"answer": {}})", R"({"answers": {"PONG_MSG": {"PingResponseMessage": {}}}})",
       R"({"answers": {"PING_MSG": {"PongMessage": {}}}})",
       R"({"answers": {"PING_MSG": {"PingResponseMessage": {"nick": ""}}}})",
       R"({"answers": {"PING_MSG": {"PingResponseMessage": {"nickname": "$SET_NICKNAME_MSG.SetNicknameMessage.nick"}}}})",
       R"({"pages": {"/a": {"file": "nowhere"}}})", R"({"mishaps": {"/a": [{"second": 1}]}})"}) {
    Write("wrong.json", text);
    try {
      AnswerFiles().Read(Folder);
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr("wrong.json: ")) << text;
    }
  }
}
}  // namespace
