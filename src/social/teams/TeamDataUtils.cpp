/*
 * Works out a team's leader and total score from its member list alone.
 */
#include "social/teams/TeamDataUtils.h"

#include <teamData.pb.h>

#include <algorithm>
#include <numeric>

namespace game {
const pb::TeamMemberData* TeamDataUtils::TeamLeader(const pb::TeamData& team) {
  const auto found = std::ranges::find_if(team.teammembers(), &IsLeader);
  // Points into `team`, so the result must not outlive it.
  return found == team.teammembers().end() ? nullptr : &*found;
}
int TeamDataUtils::TeamScore(const pb::TeamData& team) {
  const auto add = [](int sum, const pb::TeamMemberData& member) { return sum + member.level(); };
  // Levels 10, 20 and 5 give 35; no members give 0.
  return std::accumulate(team.teammembers().begin(), team.teammembers().end(), 0, add);
}
}  // namespace game
