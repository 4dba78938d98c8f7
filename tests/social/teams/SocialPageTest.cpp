#include "social/teams/SocialPage.h"

#include <createTeamResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "backend/BackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/leaderboard/ViewTeamButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamFee.h"
#include "social/teams/TeamRows.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveServer.h"
#include "tools/live/Team.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"
#include "ui/scroll/PoolableScrollContent.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
namespace {
// A player with a name, who looks at the page of the teams.
struct TeamsGame : HeadlessGame {
  explicit TeamsGame(const GameServer& server, int level = 21, std::filesystem::path data = {})
      : HeadlessGame({.Level = level, .Data = std::move(data), .Files = server.Settings()}) {
    UserPropertiesDao::Instance().Nickname.Set("Bobbin");
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
    Run(0.5);
  }
  static SceneObject& At(const std::string& path) {
    SceneObject* found = SocialPage::Find()->Object().Find(path);
    Assert(found, path);
    return *found;
  }
  void Press(const std::string& path) {
    Tap(At(path));
    Run(0.5);
  }
  void Write(const std::string& path, const std::string& text) { At(path).Get<InputField>()->SetText(text); }
  static std::string Text(const std::string& path) { return At(path).Get<TextRenderer>()->Text(); }
  static SceneObject& Row(const std::string& list, int index) {
    return At(list + "/Rows").Get<PoolableScrollContent>()->GetEntry(index).View()->Object();
  }
  static std::vector<std::string> FoundTeams() {
    std::vector<std::string> names;
    const auto& rows = *At("Content/TeamSearchView/List/Rows").Get<PoolableScrollContent>();
    for (int i = 0; i < rows.EntryCount(); ++i)
      names.push_back(static_cast<TeamSearchEntryData&>(*rows.GetEntry(i).Data()).TeamMetaData.name());
    return names;
  }
  void Join(int64_t team) {
    SocialPage::Find()->ShowTeam(team);
    Run(0.5);
    Press("TeamInfoMainSceneView/Content/Join");
  }
};
constexpr auto Info = "TeamInfoMainSceneView/Content/";

TEST(SocialPageTest, APlayerFindsATeamAndJoins) {
  LiveServer server;
  TeamsGame game(server, 20);
  EXPECT_EQ(game.FoundTeams().size(), 10u);
  game.Write("Content/TeamSearchView/TopBar/Field", "sprock");
  game.Press("Content/TeamSearchView/TopBar/Search");
  EXPECT_THAT(game.FoundTeams(), testing::ElementsAre("The Sprockets"));

  game.Tap(game.Row("Content/TeamSearchView/List", 0));
  game.Run(0.5);
  EXPECT_EQ(game.Text(std::string(Info) + "Header/Name"), "The Sprockets");
  game.Press(std::string(Info) + "Join");
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::TeamPage);
  EXPECT_EQ(SocialService::Instance().TeamName(), "The Sprockets");
  EXPECT_TRUE(SocialService::Instance().FindMember(UserService::Instance().UserId()));

  SocialPage::Find()->ShowTeam(LiveTeam::Sprockets);
  game.Press(std::string(Info) + "Leave");
  game.TapInDialog("Content/Yes");
  game.Run(1);
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::SearchTeam);
  EXPECT_FALSE(SocialService::Instance().HasTeam());
}

TEST(SocialPageTest, ThePageOfATeamCoversThatOfAllTeams) {
  LiveServer server;
  TeamsGame game(server, 20);
  SocialPage::Find()->ShowTeam(20);
  game.Run(0.5);
  const std::string team = game.Text(std::string(Info) + "Header/Name");
  game.Tap(game.At(std::string(Info) + "Header/Members").Position());
  game.Run(0.5);
  EXPECT_EQ(game.Text(std::string(Info) + "Header/Name"), team);
}

TEST(SocialPageTest, WhoWaitsInVainHearsOfItAndALateAnswerStillCounts) {
  LiveServer server;
  TeamsGame game(server);
  auto waiting = BackendService::Instance().HoldQueue();
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::Loading);
  game.Run(30);
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::NoConnection);
  waiting.Release();
  game.Run(1);
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::SearchTeam);
  SocialPage::Find()->SetPageView(SocialPageViewType::CreateTeam);
  SocialService::Instance().UpdateSocialPageView(true);  // the answer to a second question
  EXPECT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::CreateTeam);
}

// A player who has only looked at a team comes back to the leaderboard.
TEST(SocialPageTest, TheLeaderboardLeadsToItsTeams) {
  LiveServer server;
  TeamsGame game(server);
  const Pages& pages = MainSceneUI::Instance().Pages();
  pb::TeamMetaData listed;
  listed.set_teamid(LiveTeam::Sprockets);
  const auto look = [&] {
    MainSceneUI::Instance().ChangePage(Pages::LeaderboardPageIndex, false);
    game.Run(0.5);
    ViewTeamButton::Make(MainSceneUI::Instance().Object(), listed).at(0).Action();
    game.Run(1.5);
  };
  look();
  EXPECT_EQ(game.Text(std::string(Info) + "Header/Name"), "The Sprockets");
  game.Press("TeamInfoMainSceneView/Top/Close");
  EXPECT_EQ(pages.CurrentPageIndex(), Pages::LeaderboardPageIndex);
  look();
  game.Press(std::string(Info) + "Join");
  game.Run(1);
  EXPECT_EQ(pages.CurrentPageIndex(), Pages::SocialPageIndex);
  EXPECT_EQ(SocialService::Instance().TeamId(), LiveTeam::Sprockets);
}

TEST(SocialPageTest, WhatKeepsAPlayerFromJoining) {
  LiveServer server;
  TeamsGame game(server);
  struct {
    int64_t Team;
    const char* Says;
  } const cases[] = {{LiveTeam::Full, "This team is full."},
                     {LiveTeam::ForMasters, "Your level is too low for this team."},
                     {LiveTeam::Closed, ""}};
  for (const auto& [team, says] : cases) {
    SCOPED_TRACE(team);
    MainSceneUI::Instance().DisableFloatingMessage();
    game.Join(team);
    EXPECT_EQ(SocialService::Instance().TeamId(), 0);
    auto* message = MainSceneUI::Instance().Object().GetInTree<FadingAndFloatingText>();
    EXPECT_EQ(message->Object().IsActive() ? message->Object().GetInTree<TextRenderer>()->Text() : "", says);
  }
}

// The player has the team that he has paid for, or his coins, and the same holds after a kill.
TEST(SocialPageTest, CoinsAndTeamAgree) {
  enum { Fine, Refused, AnswerLost, Killed, KilledAndRefused };
  for (const int fate : {Fine, Refused, AnswerLost, Killed, KilledAndRefused}) {
    SCOPED_TRACE(fate);
    LiveServer server;
    const std::filesystem::path data =
        std::filesystem::temp_directory_path() / fmt::format("team-{}-{}", getpid(), fate);
    const bool isRefused = fate == Refused || fate == KilledAndRefused, isKilled = fate >= Killed;
    {
      TeamsGame game(server, 21, data);
      InventoryService::Instance().SetItemAmount(InventoryType::Coin, 150);
      game.Run(1);
      pb::CreateTeamResponseMessage refusal;
      refusal.set_statuscode(5);
      if (isRefused) server.Reply(pb::CREATE_TEAM_MSG, refusal);
      if (fate == AnswerLost) server.Next({.Status = 0}, 1, pb::CREATE_TEAM_MSG);
      game.Press("Content/TeamSearchView/Bottom/Create");
      game.Write("Content/TeamCreateView/Content/Form/Name", "Gear Heads");
      game.Tap(game.At("Content/TeamCreateView/Content/Create"));
      EXPECT_EQ(InventoryService::Instance().Coins(), 50);
      if (!isKilled) game.Run(8);  // after a lost answer the page looks for a connection
      if (!isKilled) {
        EXPECT_EQ(SocialService::Instance().TeamId() != 0, !isRefused);
        EXPECT_EQ(InventoryService::Instance().Coins(), isRefused ? 150 : 50);
      }
    }
    if (isKilled) {
      TeamsGame game(server, 0, data);
      game.Run(2);
      const bool hasTeam = SocialService::Instance().TeamId() != 0;
      EXPECT_EQ(InventoryService::Instance().Coins(), hasTeam ? 50 : 150);
      EXPECT_TRUE(!isRefused || !hasTeam);
    }
    std::filesystem::remove_all(data);
  }
}

// The server has never heard of the team that he has paid for.
TEST(SocialPageTest, WhoJoinsInPlaceOfFoundingGetsHisCoinsBack) {
  LiveServer server;
  TeamsGame game(server);
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 150);
  ASSERT_TRUE(TeamFee::TryPay());
  EXPECT_EQ(InventoryService::Instance().Coins(), 50);
  game.Join(LiveTeam::Sprockets);
  EXPECT_EQ(SocialService::Instance().TeamId(), LiveTeam::Sprockets);
  EXPECT_EQ(InventoryService::Instance().Coins(), 150);
}

// The leader edits his team, and sends members away.
TEST(SocialPageTest, ALeaderLooksAfterHisTeam) {
  LiveServer server;
  server.Visit([](LiveWorld& world) {
    auto& team = LiveTeam::In(world).Teams.at(LiveTeam::Sprockets);
    team.Data.mutable_teammetadata()->set_closed(1);
    team.Data.mutable_teammembers(0)->set_rank(0);
    pb::TeamMemberData leader;
    leader.set_userid(GameServer::FirstPlayer);
    leader.set_rank(1);
    leader.set_level(1000);
    *team.Data.add_teammembers() = leader;
  });
  TeamsGame game(server);
  ASSERT_EQ(SocialPage::Find()->CurrentView(), SocialPageViewType::TeamPage);
  SocialPage::Find()->ShowTeam(LiveTeam::Sprockets);
  game.Run(0.5);
  game.Press(std::string(Info) + "Edit");
  DialogService::Instance()
      .CurrentDialog()
      ->Object()
      .Find("Content/Form/Description")
      ->Get<InputField>()
      ->SetText("Hi");
  game.TapInDialog("Content/Save");
  game.Run(1);
  SocialPage::Find()->ShowTeam(LiveTeam::Sprockets);
  game.Run(0.5);
  EXPECT_EQ(game.Text(std::string(Info) + "Header/Description"), "Hi");
  EXPECT_EQ(game.Text(std::string(Info) + "Header/Name"), "The Sprockets");
  EXPECT_EQ(SocialService::Instance().Team()->teammetadata().closed(), 1);
  server.Visit([](LiveWorld& world) {
    EXPECT_EQ(LiveTeam::In(world).Teams.at(LiveTeam::Sprockets).Data.teammetadata().closed(), 1);
  });

  const int64_t other = SocialService::Instance().Team()->teammembers(1).userid();
  // A tap on any part of a member's row shows what can be done, but the list can be dragged there as well.
  const SceneObject& row = game.Row(std::string(Info) + "List", 1);
  const auto bubble = [&row] { return row.GetInTree<GenericTooltipDisplay>(); };
  const Vec3 corner = row.Position() + Vec3(4.4f, -0.6f, 0);
  Finger{game}.Fling(corner, {0, -0.1f}, 10);
  game.Run(1);
  EXPECT_FALSE(bubble());
  game.Tap(corner);
  ASSERT_TRUE(bubble());
  game.Run(0.5);
  game.Tap(bubble()->ContentContainer().Object().GetInTree<ActionButton>()->Object());
  game.Run(0.5);
  game.TapInDialog("Content/Yes");
  game.Run(1);
  game.TapInDialog("Content/Yes");
  game.Run(1);
  EXPECT_FALSE(SocialService::Instance().FindMember(other));
}

// What other players write was checked by nothing but their own games.
TEST(SocialPageTest, WhatOthersWriteCanDoNoHarm) {
  LiveServer server;
  server.Visit([](LiveWorld& world) {
    auto& team = LiveTeam::In(world).Teams.at(LiveTeam::Sprockets).Data;
    team.mutable_teammetadata()->set_name("<size=900%>\n" + std::string(5000, 'x'));
    team.mutable_teammetadata()->set_badgeid(4711);
    team.mutable_teammembers(0)->set_nickname(std::string(5000, 'y'));
  });
  TeamsGame game(server);
  SocialPage::Find()->ShowTeam(LiveTeam::Sprockets);
  game.Run(0.5);
  EXPECT_EQ(game.Text(std::string(Info) + "Header/Name"), "<size=900%> xxx");
  EXPECT_LE(game.Row(std::string(Info) + "List", 0).Find("Name")->Get<TextRenderer>()->Text().size(), 15u);
}
}  // namespace
}  // namespace game
