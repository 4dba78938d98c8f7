/*
 * Pairs message types of the game with functions that build the serialised answers. A handler
 * reads what the asker sent last with LastSaid, lets the LiveTeam of his world look up or change
 * the teams, and puts the result into a response message. Team state stays in LiveTeam, so an
 * answer about the team's info reflects what creating, joining, leaving or kicking did before it.
 * The blocked users are apart from this: they live in the records of the asking player and need no
 * world.
 */
#include <BlockUserChat/blockUserChatMessage.pb.h>
#include <BlockUserChat/getChatBlockedUsersResponseMessage.pb.h>
#include <BlockUserChat/unblockUserChatMessage.pb.h>
#include <createTeamMessage.pb.h>
#include <createTeamResponseMessage.pb.h>
#include <getSocialInfoResponseMessage.pb.h>
#include <getTeamInfoMessage.pb.h>
#include <getTeamInfoResponseMessage.pb.h>
#include <getTeamSuggestionResponseMessage.pb.h>
#include <joinTeamMessage.pb.h>
#include <joinTeamResponseMessage.pb.h>
#include <kickFromTeamMessage.pb.h>
#include <kickFromTeamResponseMessage.pb.h>
#include <leaveTeamResponseMessage.pb.h>
#include <messageTypes.pb.h>
#include <searchTeamMessage.pb.h>
#include <searchTeamResponseMessage.pb.h>
#include <updateTeamMessage.pb.h>
#include <updateTeamResponseMessage.pb.h>

#include <set>

#include "tools/live/Team.h"

// The answers of the stand-in server about teams, and about the members whom a player has blocked.
using namespace game;

namespace {
const Listed<LiveAnswer> SocialInfo{{pb::GET_SOCIAL_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::GetSocialInfoResponseMessage answer;
  // For a player without a team the id stays unset, which the game reads as 0.
  if (const auto* team = teams.TeamOf(asker.Id)) answer.set_teamid(team->Data.teammetadata().teamid());
  answer.set_token(asker.Token);
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Suggestions{{pb::GET_TEAM_SUGGESTION_MSG, [](LivePlayer&, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::GetTeamSuggestionResponseMessage answer;
  for (const auto& [id, team] : teams.Teams) *answer.add_teams() = team.Data.teammetadata();
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Search{{pb::SEARCH_TEAM_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  // Folds letters byte by byte, on a copy. The cast to unsigned char is needed because
  // std::tolower is undefined for negative values, which the bytes of UTF-8 letters can be where
  // char is signed.
  const auto lower = [](std::string text) {
    for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return text;
  };
  const std::string term = lower(asker.LastSaid<pb::SearchTeamMessage>(pb::SEARCH_TEAM_MSG).searchterm());
  pb::SearchTeamResponseMessage answer;
  // Matches the term anywhere in the name, so "cat" finds "The Cats". An empty term is found at
  // position 0 of every name and therefore lists all teams.
  for (const auto& [id, team] : teams.Teams)
    if (lower(team.Data.teammetadata().name()).find(term) != std::string::npos)
      *answer.add_teams() = team.Data.teammetadata();
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Info{{pb::GET_TEAM_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::GetTeamInfoResponseMessage answer;
  const auto team = teams.Teams.find(asker.LastSaid<pb::GetTeamInfoMessage>(pb::GET_TEAM_INFO_MSG).teamid());
  // An unknown id leaves the team data unset, and the answer still goes out.
  if (team != teams.Teams.end()) *answer.mutable_teamdata() = team->second.Data;
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Create{{pb::CREATE_TEAM_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::CreateTeamResponseMessage answer;
  const auto wish = asker.LastSaid<pb::CreateTeamMessage>(pb::CREATE_TEAM_MSG).teammetadata();
  const int64_t id = teams.Found(wish, LiveTeam::MemberOf(asker));
  // Found returns 0 when the founder has a team already. The game then gets status 1 together with
  // team id 0.
  answer.set_statuscode(id == 0 ? 1 : 0);
  answer.set_teamid(id);
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Join{{pb::JOIN_TEAM_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::JoinTeamResponseMessage answer;
  // The result of Join goes to the game unchanged, so its return values have to be status codes
  // that the game knows.
  answer.set_statuscode(
      teams.Join(asker.LastSaid<pb::JoinTeamMessage>(pb::JOIN_TEAM_INFO_MSG).teamid(), LiveTeam::MemberOf(asker)));
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Leave{{pb::LEAVE_TEAM_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  teams.Leave(asker.Id);
  // A protobuf message with no field set serialises to an empty string too, so this parses as a
  // response with default values.
  return std::string();
}}};

const Listed<LiveAnswer> Update{{pb::UPDATE_TEAM_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::UpdateTeamResponseMessage answer;
  const auto wish = asker.LastSaid<pb::UpdateTeamMessage>(pb::UPDATE_TEAM_INFO_MSG).teammetadata();
  // LedBy gives null to anyone who doesn't lead a team, and he gets status 1. Of the wish only
  // these four fields are taken over: a different name or id in it has no effect. On success the
  // status keeps its default of 0.
  if (auto* team = teams.LedBy(asker.Id)) {
    auto& data = *team->Data.mutable_teammetadata();
    data.set_teamtext(wish.teamtext());
    data.set_badgeid(wish.badgeid());
    data.set_level(wish.level());
    data.set_closed(wish.closed());
  } else {
    answer.set_statuscode(1);
  }
  return answer.SerializeAsString();
}}};

const Listed<LiveAnswer> Kick{{pb::KICK_FROM_TEAM_MSG, [](LivePlayer& asker, LiveWorld& world) {
  LiveTeam& teams = LiveTeam::In(world);
  pb::KickFromTeamResponseMessage answer;
  const int64_t id = asker.LastSaid<pb::KickFromTeamMessage>(pb::KICK_FROM_TEAM_MSG).targetuserid();
  // The kick needs an asker who leads a team, a target in that same team and a target other than
  // the asker. Comparing the pointers is enough, because both point into the one map of teams. A
  // target without a team gives null, which can't equal `team` after the first check.
  if (const auto* team = teams.LedBy(asker.Id); team && team == teams.TeamOf(id) && id != asker.Id)
    teams.Kick(id, LiveTeam::MemberOf(asker).nickname());
  else
    answer.set_statuscode(1);
  return answer.SerializeAsString();
}}};

// All three answers hold the whole list, in messages with the same fields.
template <class Message>
std::string Blocked(LivePlayer& asker, int type,
                    const std::function<void(std::set<int64_t>&, const Message&)>& change) {
  // The record is chosen by its type alone, so other code that asks this player's records for a
  // std::set<int64_t> would get this same list. It is taken by reference, as `change` has to alter
  // the stored list and not a copy.
  auto& blocked = asker.Records.Of<std::set<int64_t>>();
  change(blocked, asker.LastSaid<Message>(type));
  pb::GetChatBlockedUsersResponseMessage answer;
  // A set gives the ids in ascending order and without duplicates, so blocking somebody twice
  // lists him once.
  for (const int64_t id : blocked) answer.add_blockedusers(id);
  return answer.SerializeAsString();
}
// Only reads the list. The message type is there just to fill the template, since the change does
// nothing with it.
const Listed<LiveAnswer> BlockedUsers{{pb::GET_CHAT_BLOCKED_USERS_MSG, [](LivePlayer& asker, LiveWorld&) {
  return Blocked<pb::BlockUserChatMessage>(asker, pb::BLOCK_USER_CHAT_MSG, [](auto&, auto&) {});
}}};
const Listed<LiveAnswer> Block{{pb::BLOCK_USER_CHAT_MSG, [](LivePlayer& asker, LiveWorld&) {
  return Blocked<pb::BlockUserChatMessage>(
      asker, pb::BLOCK_USER_CHAT_MSG, [](auto& blocked, const auto& said) { blocked.insert(said.blockeduserid()); });
}}};
// Erasing an id that isn't in the set does nothing, so unblocking a stranger just returns the list
// as it is.
const Listed<LiveAnswer> Unblock{{pb::UNBLOCK_USER_CHAT_MSG, [](LivePlayer& asker, LiveWorld&) {
  return Blocked<pb::UnblockUserChatMessage>(
      asker, pb::UNBLOCK_USER_CHAT_MSG, [](auto& blocked, const auto& said) { blocked.erase(said.unblockeduserid()); });
}}};
}  // namespace
