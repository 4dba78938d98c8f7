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

#include "tools/live/Team.h"

using namespace game;

namespace {
// Pies count for the team with which the player has joined.
struct Battle {
  int64_t TeamId = 0;
};
constexpr int OfMembers[] = {9, 7, 4, 3, 1, 1};  // of the player's team; the others have yet to begin
constexpr int OfTeams[] = {41, 36, 31, 28, 26, 22, 17, 9, 4, 0};

pb::TeamBattleInfoMeta Player(LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::SetTeamBattleProgressMessage>(pb::SET_TEAM_BATTLE_PROGRESS_MSG);
  const auto claimed = asker.LastSaid<pb::SetTeamBattleClaimMessage>(pb::SET_TEAM_BATTLE_CLAIM_MSG);
  const int64_t counted = asker.Records.Of<Battle>().TeamId;
  pb::TeamBattleInfoMeta info;
  info.set_eventid(asker.LastSaid<pb::JoinTeamBattleUserMessage>(pb::JOIN_TEAM_BATTLE_USER_MSG).eventid());
  info.set_userprogress(said.progress());
  info.set_isrankrewardclaimed(claimed.isrankrewardclaimed());
  info.set_lastclaimedmarathonstep(claimed.lastclaimedmarathonstep());
  info.set_contributedteamid(counted);
  info.set_iswaitingfortutorial(!asker.HasSaid(pb::SET_TEAM_BATTLE_PROGRESS_MSG) || said.iswaitingfortutorial());
  auto& teams = LiveTeam::In(world);
  const LiveTeam::Team* own = teams.TeamOf(asker.Id);
  info.set_isteamjoined(own && counted != 0);
  if (!own) return info;

  const bool isRestrained = counted != 0 && counted != own->Data.teammetadata().teamid();
  size_t others = 0;
  for (const pb::TeamMemberData& member : own->Data.teammembers()) {
    const bool isAsker = member.userid() == asker.Id;
    auto& told = *info.add_users();
    told.set_userid(member.userid());
    told.set_name(member.nickname());
    told.set_avatarid(member.avatarid());
    told.set_frameid(member.frameid());
    told.set_badgeid(member.badgeid());
    told.set_isrestrained(isAsker && isRestrained);
    told.set_progress(isAsker                         ? said.progress() * !isRestrained
                      : others < std::size(OfMembers) ? OfMembers[others++]
                                                      : 0);
    info.set_teamprogress(info.teamprogress() + told.progress());
  }
  size_t rivals = 0;
  for (const auto& [id, team] : teams.Teams) {
    auto& told = *info.add_teams();
    told.set_teamid(id);
    told.set_name(team.Data.teammetadata().name());
    told.set_badgeid(team.Data.teammetadata().badgeid());
    told.set_progress(&team == own ? info.teamprogress() : OfTeams[rivals++]);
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
  if (const auto* team = LiveTeam::In(world).TeamOf(asker.Id))
    asker.Records.Of<Battle>().TeamId = team->Data.teammetadata().teamid();
  return Reply<pb::JoinTeamBattleTeamResponseMessage>(asker, world);
}}};
}  // namespace
