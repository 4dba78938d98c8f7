#include <getSeasonalLeaderboardResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <setNicknameResponseMessage.pb.h>

#include <sstream>

#include "database/dao/UserPropertiesDao.h"
#include "engine/texts/Texts.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/leaderboard/LeaderboardDataService.h"
#include "mainscene/leaderboard/LeaderboardEntryViews.h"
#include "mainscene/leaderboard/LeaderboardPage.h"
#include "mainscene/leaderboard/LeaderboardService.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "social/teams/SocialPage.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/tooltips/GenericTooltipDisplay.h"

namespace game {
namespace {
class LeaderboardPageTest : public testing::Test {
 protected:
  explicit LeaderboardPageTest(GameStart start = {.Level = 30}) : Game(std::move(start)) {
    Page = MainSceneUI::Instance().Object().GetInTree<LeaderboardPage>();
  }
  SceneObject& At(const std::string& path) const {
    SceneObject* found = Page->Object().Find(path);
    Assert(found, path);
    return *found;
  }
  std::string ShownView() const {
    std::string shown;
    for (const auto& view : At("Content").Children())
      if (view->IsActive()) shown += view->Name();
    return shown;
  }
  // Shows this data as if the server had sent it.
  static void Receive(const pb::SeasonalLeaderboardData& data) {
    LeaderboardDataService::Instance().SetSeasonalLeaderboardData(data);
    LeaderboardService::Instance().TryUpdateLeaderboardWithStoredData();
  }
  // The scores from above, "*" at the player's and "+" where his rank is not known, and what analytics hears.
  template <class T>
  std::string Rows(const std::string& view, int (*score)(const T&)) const {
    std::string rows;
    const auto& content = *At("Content/" + view + "/List/Rows").Get<PoolableScrollContent>();
    for (int i = 0; i < content.EntryCount(); ++i) {
      const auto& row = static_cast<const LeaderboardEntryData<T>&>(*content.GetEntry(i).Data());
      EXPECT_EQ(row.Rank, i + 1);
      rows += std::to_string(score(row.Record)) + (row.IsPlayer ? "*" : "") + (row.IsPlus ? "+ " : " ");
    }
    return rows + "| " + At("Content/" + view).Get<LeaderboardInnerView>()->GetStanding();
  }

  HeadlessGame Game;
  Ref<LeaderboardPage> Page;
};

TEST_F(LeaderboardPageTest, ThePlayerStandsWhereHisNewestScoreBelongs) {
  constexpr int unknown = -1, level = 30;
  struct {
    const char* Listed;  // by the server, "*" for the player
    int SeasonStart, OwnScore;
    const char* Shown;
  } const cases[] = {
      {"9 7 5 3", 24, 0, "9 7 6* 5 3 | 3"},
      {"9 7 3 1*", 23, 1, "9 7 7* 3 | 3"},
      {"9 7 5 3", 29, 1, "9 7 5 3 1*+ | +5"},
      {"9 7 5 3*", 27, 3, "9 7 5 3* | 4"},
      {"4*", 20, 4, "10* | 1"},
      {"9 4* 2", unknown, 8, "9 8* 2 | 2"},
      {"9 4 2", level + 3, 5, "9 4 2 0*+ | +4"},
      {"0 0 0 0", level, 0, "0 0*+ | +2"},
      {"", 20, 10, "| -1"},
  };
  for (const auto& [listed, seasonStart, ownScore, shown] : cases) {
    pb::SeasonalLeaderboardData data;
    data.mutable_user()->set_userid(UserService::Instance().UserId());
    data.mutable_user()->set_seasonstartlevel(seasonStart);
    data.mutable_user()->set_levelscore(ownScore);
    std::istringstream scores(listed);
    for (std::string score; scores >> score;) {
      auto& user = *data.mutable_userglobal()->add_users();
      user.set_userid(score.ends_with('*') ? data.user().userid() : 5000);
      user.set_levelscore(std::stoi(score));
    }
    Receive(data);
    EXPECT_EQ(
        Rows<pb::UserDetailMetaData>("UsersGlobalLeaderboardView", [](const auto& user) { return user.levelscore(); }),
        shown)
        << listed;
  }
}

TEST_F(LeaderboardPageTest, ATeamIsListedInItsCountryUntilThePlayerLeavesIt) {
  pb::SeasonalLeaderboardData data;
  data.mutable_team()->set_teamid(7);
  data.mutable_team()->set_score(40);
  data.set_locationid(3);
  for (auto* list : {data.mutable_teamglobal(), data.mutable_teamlocal()}) {
    list->add_teams()->set_score(50);
    list->add_teams()->set_score(30);
  }
  struct {
    int64_t TeamId, Location;
    const char *Global, *Local;
  } const cases[] = {
      {7, 3, "50 40* 30 | 2", "50 40* 30 | 2"}, {7, 4, "50 40* 30 | 2", "50 30 | -1"},
      {7, 0, "50 40* 30 | 2", "50 30 | -1"},    {0, 3, "50 30 | no_team", "50 30 | no_team"},
      {8, 3, "50 30 | -1", "50 30 | -1"},
  };
  const auto score = [](const pb::TeamMetaData& team) { return team.score(); };
  for (const auto& [teamId, location, global, local] : cases) {
    UserPropertiesDao::Instance().TeamId.Set(teamId);
    data.mutable_team()->set_location(location);
    Receive(data);
    EXPECT_EQ(Rows<pb::TeamMetaData>("TeamsGlobalLeaderboardView", score), global) << teamId << " " << location;
    EXPECT_EQ(Rows<pb::TeamMetaData>("TeamsLocalLeaderboardView", score), local) << teamId << " " << location;
  }
}

// The names of other players were checked by nothing but their own games.
TEST_F(LeaderboardPageTest, ANameLikeABookStaysInItsRow) {
  pb::SeasonalLeaderboardData data;
  auto& user = *data.mutable_userglobal()->add_users();
  user.set_userid(5000);
  user.set_nickname("I\n" + std::string(5000, 'm'));
  user.set_teamname(std::string(5000, 'w'));
  Receive(data);
  const auto& rows = *At("Content/UsersGlobalLeaderboardView/List/Rows").Get<PoolableScrollContent>();
  SceneObject& row = rows.GetEntry(0).View()->Object();
  EXPECT_EQ(row.Find("Names/Nickname")->Get<TextRenderer>()->Text(), "I " + std::string(13, 'm'));
  EXPECT_EQ(row.Find("Names/Team")->Get<TextRenderer>()->Text(), std::string(15, 'w'));
}

TEST_F(LeaderboardPageTest, SeasonsAreMonths) {
  using Service = LeaderboardService;
  EXPECT_EQ(Service::GetSeasonDate(1), "December 2023");
  EXPECT_EQ(Service::GetSeasonDate(2), "January 2024");
  EXPECT_EQ(Service::GetSeasonDate(13), "December 2024");
  EXPECT_EQ(Service::GetSeasonDate(14), "January 2025");
  Texts::Instance().SetCurrent(Language::Japanese);
  EXPECT_EQ(Service::GetSeasonDate(14), "2025年 1月");
}

class OnlineLeaderboardPageTest : public LeaderboardPageTest {
 protected:
  OnlineLeaderboardPageTest() : OnlineLeaderboardPageTest(std::make_unique<GameServer>()) {}
  explicit OnlineLeaderboardPageTest(std::unique_ptr<GameServer> server)
      : LeaderboardPageTest({.Level = 30, .Files = server->Settings()}), Server(std::move(server)) {}
  void List(int score) const {
    pb::GetSeasonalLeaderboardResponseMessage answer;
    answer.mutable_data()->mutable_userglobal()->add_users()->set_levelscore(score);
    Server->Reply(pb::GET_SEASONAL_LEADERBOARD_MSG, answer);
  }
  std::string Users() const {
    return Rows<pb::UserDetailMetaData>("UsersGlobalLeaderboardView",
                                        [](const auto& user) { return user.levelscore(); });
  }
  std::unique_ptr<GameServer> Server;
};

TEST_F(LeaderboardPageTest, WhereNobodyCanBeAskedNobodyIsWaitedFor) {
  EXPECT_EQ(ShownView(), "NoConnectionLeaderboardView");
  Game.Run(20);
  MainSceneUI::Instance().ChangePage(Pages::LeaderboardPageIndex, false);
  Game.Tap(At("Tabs/Teams/Tab"));
  EXPECT_TRUE(At("Tabs/Teams/SubTabs").IsActive());
  EXPECT_EQ(ShownView(), "NoConnectionLeaderboardView");
}

TEST_F(OnlineLeaderboardPageTest, ANewSeasonBeginsAfterAPause) {
  List(12);
  Page->ReloadPage();
  EXPECT_EQ(ShownView(), "LoadingLeaderboardView");
  Game.RunUntil([&] { return ShownView() == "UsersGlobalLeaderboardView"; }, 5);
  EXPECT_EQ(Users(), "12 | -1");

  using namespace std::chrono;
  Clock::Instance().SetUtc(sys_days(2031y / March / 1) + 7h + 59min + 58s);
  List(3);
  Game.RunUntil([&] { return ShownView() == "LeaderboardResetView"; }, 5);
  Game.Run(60);
  EXPECT_EQ(ShownView(), "LeaderboardResetView");
  Game.RunUntil([&] { return ShownView() == "UsersGlobalLeaderboardView"; }, 35);
  EXPECT_EQ(Users(), "3 | -1");
  EXPECT_NEAR(double(LeaderboardService::Instance().RemainingTime()), 31 * 24 * 3600, 100);
}

TEST_F(OnlineLeaderboardPageTest, TheListsComeBackWithTheNetwork) {
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Page->ReloadPage();
  Game.Run(31);
  EXPECT_EQ(ShownView(), "NoConnectionLeaderboardView");
  List(12);
  Game.Run(10);
  DeskDevice::Instance().SetNetwork(Reachability::CarrierData);
  Game.RunUntil([&] { return ShownView() == "UsersGlobalLeaderboardView"; }, 10);
  EXPECT_EQ(Users(), "12 | -1");
}

// The server has made its list before.
TEST_F(OnlineLeaderboardPageTest, ThePlayerReadsTheNameThatHeHasJustChosen) {
  Game.RunUntil([] { return UserService::Instance().UserId() != 0; });
  Game.Run(1);
  pb::SeasonalLeaderboardData data;
  data.mutable_userglobal()->add_users()->set_userid(UserService::Instance().UserId());
  Receive(data);
  pb::SetNicknameResponseMessage accepted;
  accepted.set_status(1);
  Server->Reply(pb::SET_NICKNAME_MSG, accepted);
  UserService::Instance().SetNickname("Pippa", "Settings", {}, {});
  Game.Run(0.5);
  const auto& rows = *At("Content/UsersGlobalLeaderboardView/List/Rows").Get<PoolableScrollContent>();
  EXPECT_EQ(rows.GetEntry(0).View()->Object().Find("Names/Nickname")->Get<TextRenderer>()->Text(), "Pippa");
}

TEST_F(OnlineLeaderboardPageTest, ARowLeadsToTheTeamOfItsPlayer) {
  pb::GetSeasonalLeaderboardResponseMessage answer;
  for (const int teamId : {7, 0}) {
    auto& user = *answer.mutable_data()->mutable_userglobal()->add_users();
    user.set_userid(5000 + teamId);
    user.set_teamid(teamId);
    user.set_teamname("Cogs");
    user.set_levelscore(10 + teamId);
  }
  Server->Reply(pb::GET_SEASONAL_LEADERBOARD_MSG, answer);
  auto& home = MainSceneUI::Instance();
  home.ChangePage(Pages::LeaderboardPageIndex, false);
  Page->ReloadPage();
  Game.RunUntil([&] { return ShownView() == "UsersGlobalLeaderboardView"; }, 5);
  const auto& rows = *At("Content/UsersGlobalLeaderboardView/List/Rows").Get<PoolableScrollContent>();
  const auto tap = [&](int row) {
    const Vec3 besideTheName(2.6f, 0, 0);
    Game.Tap(rows.GetEntry(row).View()->Object().Position() + besideTheName);
    Game.Run(0.5);
  };
  const auto bubble = [&] { return Page->Object().GetInTree<GenericTooltipDisplay>(); };
  const auto viewTeam = [&] {
    Game.Tap(bubble()->ContentContainer().Object().GetInTree<TextRenderer>()->Object().Position());
    Game.Run(0.5);
  };
  tap(1);
  EXPECT_FALSE(bubble()) << "he has no team";
  tap(0);
  EXPECT_TRUE(bubble());
  EXPECT_FALSE(At("Content/UsersGlobalLeaderboardView/Navigation/Bottom").IsActive()) << "unseen it would be touched";
  tap(0);
  EXPECT_FALSE(bubble()) << "the second tap closes it";

  tap(0);
  ASSERT_TRUE(bubble());
  DeskDevice::Instance().SetNetwork(Reachability::None);
  viewTeam();
  const auto& message = home.Object().GetInTree<FadingAndFloatingText>()->Object();
  EXPECT_TRUE(message.IsActive());
  EXPECT_EQ(message.Position().x, home.Pages().GetCurrentPagePosition().x);
  EXPECT_TRUE(home.Pages().IsPageActive(Pages::LeaderboardPageIndex));

  DeskDevice::Instance().SetNetwork(Reachability::CarrierData);
  tap(0);
  ASSERT_TRUE(bubble());
  viewTeam();
  EXPECT_NE(home.Pages().CurrentPageIndex(), Pages::LeaderboardPageIndex);
  const SceneObject* name =
      home.Object().GetInTree<SocialPage>()->Object().Find("TeamInfoMainSceneView/Content/Header/Name");
  EXPECT_EQ(name->Get<TextRenderer>()->Text(), "Cogs") << "before the server tells more";
}
}  // namespace
}  // namespace game
