// The team chest of the stand-in server. The player's team has won some balls already, and his own bring the first
// chest within a few levels.
#include <TeamChest/getTeamChestInfoMessage.pb.h>
#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <TeamChest/syncTeamChestClaimMessage.pb.h>
#include <TeamChest/syncTeamChestClaimResponseMessage.pb.h>
#include <TeamChest/syncTeamChestProgressMessage.pb.h>
#include <TeamChest/syncTeamChestProgressResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/TeamEffort.h"

using namespace game;

namespace {
// They count for the team to which the first one was brought.
using Balls = TeamEffort<pb::SYNC_TEAM_CHEST_PROGRESS_MSG, pb::SyncTeamChestProgressMessage>;
constexpr int Restrained = 2, WaitingForFirstContribution = 1, Playing = 0;
// For members who are no players, in the order of the member list; 32 in all if the team has at
// least seven of them.
constexpr int OfOthers[] = {11, 8, 5, 4, 2, 1, 1};

const Listed<LiveAnswer> Info{{pb::GET_TEAM_CHEST_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const int64_t id = asker.LastSaid<pb::GetTeamChestInfoMessage>(pb::GET_TEAM_CHEST_INFO_MSG).eventid();
  const auto said = asker.LastSaid<pb::SyncTeamChestProgressMessage>(pb::SYNC_TEAM_CHEST_PROGRESS_MSG, id);
  const auto claimed = asker.LastSaid<pb::SyncTeamChestClaimMessage>(pb::SYNC_TEAM_CHEST_CLAIM_MSG, id);
  pb::GetTeamChestInfoResponseMessage answer;
  answer.set_iswaitingfortutorial(said.eventid() == 0 || said.iswaitingfortutorial());
  answer.set_contributedteamid(Balls::TeamOf(asker, id));
  answer.set_userclaimstate(claimed.claimstate());
  // The state depends first on whether the player's balls count for a team yet. The check for
  // Restrained below may replace it, so it must stay after this line.
  answer.set_eventstate(answer.contributedteamid() ? Playing : WaitingForFirstContribution);
  auto& info = *answer.mutable_infometa();
  LiveTeam& teams = LiveTeam::In(world);
  const LiveTeam::Team* team = teams.TeamOf(asker.Id);
  // The reference above has already created infometa, so a player without a team gets it present
  // but empty.
  if (!team) return answer.SerializeAsString();
  // A player whose balls count for team 3 and who is now in team 5 is restrained. Add then lists
  // him in team 5 without progress.
  if (Balls::IsRestrained(asker, id, *team)) answer.set_eventstate(Restrained);
  info.set_teamprogress(Balls::Add(teams, *team, id, OfOthers, *info.mutable_chestmembers()));
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Progress{{pb::SYNC_TEAM_CHEST_PROGRESS_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::SyncTeamChestProgressMessage>(pb::SYNC_TEAM_CHEST_PROGRESS_MSG);
  // A reference into the player's record, so the assignment below is what stores the team.
  int64_t& counted = Balls::TeamOf(asker, said.eventid());
  const LiveTeam::Team* team = LiveTeam::In(world).TeamOf(asker.Id);
  // Binds the balls to a team once per event. A report of 0 progress, or one sent without a team,
  // binds nothing and leaves that to a later report. Once set, the team stays, even if the player
  // changes teams.
  if (counted == 0 && team && said.progress() > 0) counted = team->Data.teammetadata().teamid();
  return pb::SyncTeamChestProgressResponseMessage().SerializeAsString();
}}};
// Stores nothing itself: Info reads the claim state from the last claim message.
const Listed<LiveAnswer> Claim{{pb::SYNC_TEAM_CHEST_CLAIM_MSG, [](LivePlayer&, LiveWorld&) {
  return pb::SyncTeamChestClaimResponseMessage().SerializeAsString();
}}};
}  // namespace
