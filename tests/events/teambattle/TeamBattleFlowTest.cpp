#include "events/teambattle/TeamBattleFlow.h"

#include <TeamBattle/getTeamBattleInfoResponseMessage.pb.h>
#include <TeamBattle/joinTeamBattleUserResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "foundation/scopes/Scenes.h"
#include "player/ServerClaim.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "social/teams/SocialService.h"
#include "tests/collection/CollectionGame.h"
#include "tests/support/TeamMember.h"

namespace game {
namespace {
// The rank of the team and that of the player bring a wild card each, and every new card completes a set.
TEST(TeamBattleFlow, CelebratesSetsAfterTheLastPrize) {
  constexpr int id = 42, team = 7, needSync = 4;
  CollectionGame game({.Cards = CollectionWorld::Sets(15, {104, 204, 304}), .HasSeenStartDialog = true});
  UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
  UserPropertiesDao::Instance().TeamId.Set(team);
  LiveEvent{.Type = EventType::TeamBattle,
            .Data = R"({"segments": [{}], "user_rank_rewards": [{"reward_type": 2100, "amount": 1}],
              "team_rank_rewards": [{"chest_type": 0, "chest_rewards": [{"reward_type": 2100, "amount": 1}]}]})",
            .Id = id}
      .Arrive();
  for (const int prize : {0, 1}) ServerClaim("team_battle_rank", id, prize).Note();
  pb::SetTeamBattleProgressResponseMessage answer;
  answer.set_status(needSync);
  auto& record = *answer.mutable_infometa();
  record.set_eventid(id);
  record.set_isrankrewardclaimed(true);
  record.add_teams()->set_teamid(team);
  auto& player = *record.add_users();
  player.set_userid(UserService::Instance().UserId());
  player.set_progress(12);
  TeamBattleEventService::Instance().OnProgressStored(answer);
  game.RunUntil([] { return DialogService::Instance().IsAnyActiveDialog(); });

  std::vector<std::string> seen;
  for (int seconds = 0; seconds < 60; ++seconds) {
    const auto* dialog = DialogService::Instance().CurrentDialog();
    if (dialog && (seen.empty() || seen.back() != dialog->Object().Name())) seen.push_back(dialog->Object().Name());
    game.Tap(Vec3(0));
    game.Run(1);
  }
  EXPECT_THAT(seen, testing::ElementsAre("TeamBattleChestRewardDialog1", "DirectPackClaimDialog",
                                         "TeamBattlePersonalRankRewardDialog", "DirectPackClaimDialog",
                                         "CollectionSetCompletedDialog"));
}

TEST(TeamBattleFlow, CelebratesNothingBeforeItsCardsAreShown) {
  CollectionGame game({.Cards = CollectionWorld::Sets(15, {104, 204}), .HasSeenStartDialog = true});
  ClaimService::Instance().ClaimReward({InventoryType::WildCard, 1}, [] {}, {.Reason = ClaimReason{"Another prize"}});
  TeamBattleFlow::Instance().ShowPaid();  // as when a dialog of the battle is closed
  game.Run(2);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

// Nobody can bring a team into the battle in its last hour. But a mate may have done so since the player was last at
// home.
TEST(TeamBattleFlow, LetsHimPlayInTheLastHourForATeamThatIsInIt) {
  GameServer server;
  const TeamMember player(server);
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.RunUntil([] { return SocialService::Instance().HasTeam(); }, 10);
  auto& battle = TeamBattleEventService::Instance();
  const auto comeHome = [&] {
    Scenes::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
    game.Run(1);
    return battle.State();
  };
  pb::GetTeamBattleInfoResponseMessage record;
  for (const int id : {41, 42}) {  // the first one does not hold up the second
    pb::JoinTeamBattleUserResponseMessage joined;
    joined.mutable_infometa()->set_eventid(id);
    server.Reply(pb::JOIN_TEAM_BATTLE_USER_MSG, joined);
    LiveEvent{.Type = EventType::TeamBattle, .Data = R"({"segments": [{}]})", .Id = id, .SecondsLeft = 3400 + id}
        .Arrive();
    EXPECT_EQ(comeHome(), TeamBattleState::Completed);
    EXPECT_EQ(battle.CurrentEventId(), id);
    *record.mutable_infometa() = joined.infometa();
  }
  record.mutable_infometa()->set_isteamjoined(true);
  server.Reply(pb::GET_TEAM_BATTLE_INFO_MSG, record);
  EXPECT_EQ(comeHome(), TeamBattleState::Playing);
}
}  // namespace
}  // namespace game
