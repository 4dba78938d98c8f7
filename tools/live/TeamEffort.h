#pragma once
#include <span>

#include "tools/live/Team.h"

// What members of teams bring to the live events of one kind, such as pies for a battle. Players tell it with messages
// `Told` of that type, and it counts for one team in each event.
template <int Type, class Told>
class TeamEffort {
 public:
  // The team for which a player's things count; 0 if there is none yet.
  static int64_t& TeamOf(LivePlayer& player, int64_t eventId) {
    return player.Records.Of<TeamEffort>()._teams[eventId];
  }
  static bool IsRestrained(LivePlayer& player, int64_t eventId, const LiveTeam::Team& team) {
    const int64_t counted = TeamOf(player, eventId);
    return counted != 0 && counted != team.Data.teammetadata().teamid();
  }

  // Adds the members of a team to `all`, and returns what they have brought together. Members who are no players have
  // brought `others`; the rest of them have yet to begin.
  template <class Member>
  static int Add(const LiveTeam& teams, const LiveTeam::Team& team, int64_t eventId, std::span<const int> others,
                 google::protobuf::RepeatedPtrField<Member>& all) {
    int sum = 0;
    for (const auto& member : team.Data.teammembers()) {
      Member& told = *all.Add();
      told.set_userid(member.userid());
      if constexpr (requires { told.set_nickname(""); })
        told.set_nickname(member.nickname());
      else
        told.set_name(member.nickname());
      told.set_avatarid(member.avatarid());
      told.set_frameid(member.frameid());
      told.set_badgeid(member.badgeid());
      if (LivePlayer* const player = teams.FindPlayer(member.userid())) {
        told.set_isrestrained(IsRestrained(*player, eventId, team));
        if (!told.isrestrained()) told.set_progress(player->LastSaid<Told>(Type, eventId).progress());
      } else if (!others.empty()) {
        told.set_progress(others.front());
        others = others.subspan(1);
      }
      sum += told.progress();
    }
    return sum;
  }

 private:
  std::map<int64_t, int64_t> _teams;  // by event
};
