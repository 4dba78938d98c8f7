// The team battle of the stand-in server. The rivals of the player's team are near, so that each won level changes its
// rank.
#include <TeamBattle/getTeamBattleInfoResponseMessage.pb.h>
#include <TeamBattle/joinTeamBattleTeamResponseMessage.pb.h>
#include <TeamBattle/joinTeamBattleUserMessage.pb.h>
#include <TeamBattle/joinTeamBattleUserResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleClaimMessage.pb.h>
#include <TeamBattle/setTeamBattleClaimResponseMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressMessage.pb.h>
#include <TeamBattle/setTeamBattleProgressResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/TeamEffort.h"

using namespace game;

namespace {
using Pies = TeamEffort<pb::SET_TEAM_BATTLE_PROGRESS_MSG, pb::SetTeamBattleProgressMessage>;
// Handed out in the order of the member list to those who are no players. Together they make 25;
// made-up members after the sixth bring nothing.
constexpr int OfMembers[] = {9, 7, 4, 3, 1, 1};  // of the player's team
// Handed out to the other teams in the order of their ids, on top of what players in those teams
// have brought.
constexpr int OfTeams[] = {41, 36, 31, 28, 26, 22, 17, 9, 4, 0};

// The event comes from the last message with which the player joined, for all the answers here. A
// changed event id there switches them all to the new event.
int64_t EventOf(const LivePlayer& asker) {
  return asker.LastSaid<pb::JoinTeamBattleUserMessage>(pb::JOIN_TEAM_BATTLE_USER_MSG).eventid();
}
pb::TeamBattleInfoMeta Player(LivePlayer& asker, LiveWorld& world) {
  const int64_t id = EventOf(asker);
  const auto said = asker.LastSaid<pb::SetTeamBattleProgressMessage>(pb::SET_TEAM_BATTLE_PROGRESS_MSG, id);
  const auto claimed = asker.LastSaid<pb::SetTeamBattleClaimMessage>(pb::SET_TEAM_BATTLE_CLAIM_MSG, id);
  pb::TeamBattleInfoMeta info;
  info.set_eventid(id);
  info.set_userprogress(said.progress());
  info.set_isrankrewardclaimed(claimed.isrankrewardclaimed());
  info.set_lastclaimedmarathonstep(claimed.lastclaimedmarathonstep());
  info.set_contributedteamid(Pies::TeamOf(asker, id));
  // An event id of 0 in the progress counts as waiting for the tutorial, whatever the flag says.
  info.set_iswaitingfortutorial(said.eventid() == 0 || said.iswaitingfortutorial());
  auto& teams = LiveTeam::In(world);
  const LiveTeam::Team* own = teams.TeamOf(asker.Id);
  // Being in a team isn't enough: the player's progress must also have been assigned to one, which
  // the handler of JoinTeam does.
  info.set_isteamjoined(own && info.contributedteamid() != 0);
  if (!own) return info;

  // Has to come before the loop, which copies this sum into the entry of the own team. With all
  // six made-up members and a player who has brought 5, it is 25 + 5 = 30, between the rivals at
  // 31 and 28.
  info.set_teamprogress(Pies::Add(teams, *own, id, OfMembers, *info.mutable_users()));
  for (size_t rivals = 0; const auto& [teamId, team] : teams.Teams) {
    auto& told = *info.add_teams();
    told.set_teamid(teamId);
    told.set_name(team.Data.teammetadata().name());
    told.set_badgeid(team.Data.teammetadata().badgeid());
    if (&team == own) {
      told.set_progress(info.teamprogress());
      continue;
    }
    // Add needs a list to fill, but only its sum is used for a rival. The empty span means that
    // made-up members count nothing there.
    google::protobuf::RepeatedPtrField<pb::TeamBattleUserMeta> players;
    told.set_progress(Pies::Add(teams, team, id, {}, players));
    // The index moves on only for rivals, so the own team uses up no number. An eleventh rival
    // keeps just the sum of its players.
    if (rivals < std::size(OfTeams)) told.set_progress(told.progress() + OfTeams[rivals++]);
  }
  return info;
}
template <class Answer>
std::string Reply(LivePlayer& asker, LiveWorld& world) {
  Answer answer;
  *answer.mutable_infometa() = Player(asker, world);
  return answer.SerializeAsString();
}

using Entry = Listed<LiveAnswer>;
const Entry JoinUser{{pb::JOIN_TEAM_BATTLE_USER_MSG, &Reply<pb::JoinTeamBattleUserResponseMessage>}};
const Entry Info{{pb::GET_TEAM_BATTLE_INFO_MSG, &Reply<pb::GetTeamBattleInfoResponseMessage>}};
const Entry Progress{{pb::SET_TEAM_BATTLE_PROGRESS_MSG, &Reply<pb::SetTeamBattleProgressResponseMessage>}};
const Entry Claim{{pb::SET_TEAM_BATTLE_CLAIM_MSG, &Reply<pb::SetTeamBattleClaimResponseMessage>}};
const Entry JoinTeam{{pb::JOIN_TEAM_BATTLE_TEAM_MSG, [](LivePlayer& asker, LiveWorld& world) {
  // Overwrites the team for which the player's pies count, so joining again from another team
  // moves them there. This comes before the reply, which already shows the new assignment.
  if (const auto* team = LiveTeam::In(world).TeamOf(asker.Id))
    Pies::TeamOf(asker, EventOf(asker)) = team->Data.teammetadata().teamid();
  return Reply<pb::JoinTeamBattleTeamResponseMessage>(asker, world);
}}};
}  // namespace
