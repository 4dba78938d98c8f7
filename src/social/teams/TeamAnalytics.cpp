/*
 * Turns what players do with teams into records for GameAnalytics. Joining and leaving share the
 * payload with the member count and score, while an edit is split into single changes that go
 * through the general TeamAction record.
 */
#include "social/teams/TeamAnalytics.h"

#include <teamMetaData.pb.h>

#include "analytics/GameAnalytics.h"
#include "mainscene/pages/PageTriggerSourceType.h"

namespace game {
// The figures are taken as the caller passes them, so the caller decides whether the player is
// counted in.
static Payload MembershipData(int memberCount, int score) {
  return JsonBaseWithLevelInfoData().Add("team_member_count", memberCount).Add("current_team_score", score);
}

void TeamAnalytics::SendTeamJoinData(int64_t teamId, int joinSource, int memberCount, int score) {
  GameAnalytics::Send({.Name = "TeamJoin",
                       .Text1 = teamId,
                       .Text2 = PageTriggerSourceType::GetTriggerSourceName(joinSource),
                       .Data = MembershipData(memberCount, score)});
}
void TeamAnalytics::SendTeamLeaveData(int64_t teamId, bool isKicked, int memberCount, int score) {
  GameAnalytics::Send({.Name = "TeamLeave",
                       .Text1 = teamId,
                       .Text2 = isKicked ? "Kick" : "Leave",
                       .Data = MembershipData(memberCount, score)});
}
// The id is a parameter of its own; the one inside `team` is not read here.
void TeamAnalytics::SendTeamCreateData(const pb::TeamMetaData& team, int64_t teamId) {
  GameAnalytics::Send({.Name = "TeamCreate",
                       .Value = team.level(),
                       .Text1 = teamId,
                       .Text2 = team.name(),
                       .Text3 = team.teamtext(),
                       .Data = JsonBaseWithLevelInfoData()});
}
void TeamAnalytics::SendTeamActionData(const pb::TeamMetaData& before, const pb::TeamMetaData& after) {
  // The fields are compared independently, so one edit can send up to four records and an edit
  // without changes sends none. Raising the level from 10 to 20 and choosing another badge sends
  // RequiredLevelChange with "20" and then TeamBadgeChange.
  const int64_t id = after.teamid();
  if (before.teamtext() != after.teamtext()) SendTeamActionData(id, "DescriptionChange", after.teamtext());
  if (before.level() != after.level()) SendTeamActionData(id, "RequiredLevelChange", std::to_string(after.level()));
  if (before.badgeid() != after.badgeid()) SendTeamActionData(id, "TeamBadgeChange", std::to_string(after.badgeid()));
  if (before.name() != after.name()) SendTeamActionData(id, "TeamNameChange", after.name());
}
// `reason` names the action and `value` carries its detail as text. TeamInfoMainSceneView also
// uses this for "Kick", with the user's id as the value.
void TeamAnalytics::SendTeamActionData(int64_t teamId, const std::string& reason, const std::string& value) {
  GameAnalytics::Send(
      {.Name = "TeamAction", .Text1 = teamId, .Text2 = reason, .Text3 = value, .Data = JsonBaseWithLevelInfoData()});
}
}  // namespace game
