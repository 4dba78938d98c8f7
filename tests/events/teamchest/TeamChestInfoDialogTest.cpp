#include "events/teamchest/TeamChestInfoDialog.h"

#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <gtest/gtest.h>
#include <messageTypes.pb.h>

#include "events/teamchest/TeamChestFlow.h"
#include "events/teamchest/TeamChestJoinDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/InventoryService.h"
#include "social/teams/SocialService.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/TeamMember.h"

namespace game {
namespace {
// The dialog opens with the chests of the first segment, since the phone has not heard yet to which one the player
// belongs.
TEST(TeamChestInfoDialog, ShowsTheChestsOfWhichTheServerTellsWhileItIsOpen) {
  GameServer server;
  const TeamMember player(server);
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.RunUntil([] { return SocialService::Instance().HasTeam(); }, 10);
  SocialService::Instance().GetTeamInfo(LiveTeam::Sprockets);
  game.RunUntil([] { return SocialService::Instance().Team() != nullptr; }, 10);
  const auto open = [&](int segment) {
    pb::GetTeamChestInfoResponseMessage answer;
    answer.mutable_infometa()->set_segment(segment);
    auto& member = *answer.mutable_infometa()->add_chestmembers();
    member.set_userid(5000);
    member.set_progress(3);
    server.Reply(pb::GET_TEAM_CHEST_INFO_MSG, answer);
    DialogService::Instance().OpenDialog<TeamChestInfoDialog>("Dialogs/TeamChest/TeamChestInfoDialog");
    game.Run(1);
  };
  LiveEvent{.Type = EventType::TeamChest, .Data = R"({"segments": [
    {"chests": [{"target": 20, "rewards": [{"reward_type": 2, "amount": 50}]}]},
    {"chests": [{"target": 30, "rewards": [{"reward_type": 2, "amount": 50}]}]}]})"}
      .Arrive();
  TeamChestFlow::Instance().OpenFromChat();
  game.Run(1);
  ASSERT_TRUE(HeadlessGame::TopDialog<TeamChestJoinDialog>());
  game.PressBack();
  EXPECT_EQ(MainSceneUI::Instance().Pages().CurrentPageIndex(), Pages::SocialPageIndex) << "he came from the chat";

  game.Run(11);  // until it asks the server again
  open(1);
  ASSERT_TRUE(HeadlessGame::TopDialog<TeamChestInfoDialog>());
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Road/Bar/Chest0/Target/Text"), "30");

  DialogService::Instance().CloseAllDialogs();
  game.Run(11);
  open(7);
  EXPECT_FALSE(HeadlessGame::TopDialog<TeamChestInfoDialog>()) << "the event has no such segment";
}

// After a restart the game does not know the player's rank until the server has answered.
TEST(TeamChestInfoDialog, PaysTheRankOfWhoClosesItTooSoonTheNextTime) {
  GameServer server;
  const TeamMember player(server);
  pb::GetTeamChestInfoResponseMessage answer;
  answer.set_userclaimstate(1);  // he has the only chest
  answer.set_contributedteamid(LiveTeam::Sprockets);
  answer.mutable_infometa()->set_teamprogress(20);
  auto& member = *answer.mutable_infometa()->add_chestmembers();
  member.set_userid(GameServer::FirstPlayer);
  member.set_progress(20);
  server.Reply(pb::GET_TEAM_CHEST_INFO_MSG, answer);
  const FreshFolder data;
  {
    HeadlessGame game({.Level = 40, .Data = data, .Files = server.Settings()});
    game.RunUntil([] { return SocialService::Instance().HasTeam(); }, 10);
    LiveEvent{.Type = EventType::TeamChest,
              .Data = R"({"segments": [{"ranking_rewards": [{"reward_type": 2, "amount": 300}],
      "chests": [{"target": 20, "rewards": [{"reward_type": 2, "amount": 50}]}]}]})"}
        .Arrive();
    game.Run(1);
  }
  server.Next({.Seconds = 4}, 1, pb::GET_TEAM_CHEST_INFO_MSG);
  HeadlessGame game({.Data = data, .Files = server.Settings()});
  const int coins = InventoryService::Instance().Coins();
  const auto lookFor = [&](double seconds) {
    DialogService::Instance().OpenDialog<TeamChestInfoDialog>("Dialogs/TeamChest/TeamChestInfoDialog");
    game.Run(seconds);
    game.PressBack();
    game.Run(10);
    return InventoryService::Instance().Coins() - coins;
  };
  EXPECT_EQ(lookFor(0.1), 0);
  EXPECT_EQ(lookFor(1), 300);
}
}  // namespace
}  // namespace game
