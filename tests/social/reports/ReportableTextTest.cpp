#include "social/reports/ReportableText.h"

#include <gmock/gmock.h>

#include "database/dao/GeneralDao.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "social/reports/ReportCommands.h"
#include "social/reports/UserGeneratedContentReportService.h"
#include "tests/backend/BackendWorld.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"

namespace game {
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct ReportableTextTest : testing::Test {
  ReportableTextTest() {
    Name.Object().SetPosition({0, 3, 0});
    Name.SetLayer(SortingLayer::Dialog);
    Name.SetText("Somebody");
    ReportableText::Make(Name, {.SideButtons = {{"play", [] { Say("team"); }}}, .ReportAction = [] { Say("report"); }});
  }
  // What stands on the buttons of the bubble, from the top down.
  std::vector<std::string> Bubble() {
    std::vector<std::string> buttons;
    Game.Run(0.5);
    if (const auto* bubble = Game.Root().GetInTree<GenericTooltipDisplay>())
      for (const auto* text : bubble->Object().GetAllInTree<TypesetterTemplate>()) buttons.push_back(text->Text());
    return buttons;
  }
  void TapInBubble(const char* text) {
    for (auto* label : Game.Root().GetInTree<GenericTooltipDisplay>()->Object().GetAllInTree<TypesetterTemplate>())
      if (label->Text() == text) return Game.Tap(label->Object().Position());
  }

  HeadlessGame Game{{.Level = 2}};
  TypesetterTemplate& Name = Instantiate<TypesetterTemplate>("GenericTooltip/Helpers/TooltipText", &Game.Root());
};

TEST_F(ReportableTextTest, ATapOpensWhatCanBeDone) {
  GeneralDao::Instance().UGCEnabled.Set(true);
  Game.Tap(Name.Object());
  EXPECT_THAT(Bubble(), ElementsAre("Report", "Play"));
  TapInBubble("Report");
  EXPECT_THAT(Told(), ElementsAre("report"));
  EXPECT_THAT(Bubble(), IsEmpty());
  GeneralDao::Instance().UGCEnabled.Set(false);
  Game.Tap(Name.Object());
  EXPECT_THAT(Bubble(), ElementsAre("Play"));
  Game.Tap(Name.Object());
  EXPECT_THAT(Bubble(), IsEmpty()) << "the second tap closes it";
  Game.Tap(Name.Object());
  ReportableText::Make(Name, {.SideButtons = {{"play", nullptr}}});
  EXPECT_THAT(Bubble(), IsEmpty()) << "it was about somebody whose row shows another player now";
  ReportableText::Remove(Name);
  Game.Tap(Name.Object().Position());
  EXPECT_THAT(Bubble(), IsEmpty());
}

TEST_F(ReportableTextTest, WithoutAConnectionTheGameGoesOn) {
  Game.ExpectError("Error occurred during user generated content report operation.");
  UserGeneratedContentReportService::ShowReportPage(UserGeneratedContentReportType::Nick,
                                                    ReportableContentIdentifier::OfUser(7), "Somebody");
  Game.Run(0.5);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST(ReportCommands, AReportSaysWhatItIsAboutAndGetsThePage) {
  BackendWorld world;
  std::string page;
  GameBackendService::Instance().Send(std::make_shared<ReportUserGeneratedContentCommand>(
      UserGeneratedContentReportType::Chat, ReportableContentIdentifier::OfChat(3, 4, 5), "Boo",
      Callback<const std::string&>{&world.Root(), [&page](const std::string& url) { page = url; }}, nullptr));
  const pb::Request& request = world.Server().Waiting.front().Request;
  pb::ReportUserGeneratedContentMessage sent;
  ASSERT_TRUE(sent.ParseFromString(request.messages(0).data()));
  const auto& about = sent.reportediddata();
  EXPECT_THAT((std::vector<int64_t>{sent.reporttype(), about.type(), about.userid(), about.teamid(), about.botid(),
                                    about.timestamp()}),
              ElementsAre(1, 3, 3, 4, 0, 5));
  pb::ReportUserGeneratedContentResponseMessage answer;
  answer.set_url("https://report.example/1");
  auto response = FakeServer::ReplyTo(request);
  response.mutable_messages(0)->set_data(answer.SerializeAsString());
  world.Server().Answer(response);
  EXPECT_EQ(page, "https://report.example/1");
}

TEST(ReportCommands, AChatReportIsSentFourTimesAtMost) {
  BackendWorld world;
  for (int i = 0; i < 4; ++i) world.ExpectError("Chat report for 3 - 4 - 5 could not be sent! Status code: -1");
  GameBackendService::Instance().Send(std::make_shared<ReportChatMessageCommand>(3, 4, 5));
  for (int i = 0; i < 10 && !world.Server().Waiting.empty(); ++i) {
    world.Server().End({});
    world.Run(1);
  }
  EXPECT_EQ(world.Server().Heard.size(), 4u);
}
}  // namespace
}  // namespace game
