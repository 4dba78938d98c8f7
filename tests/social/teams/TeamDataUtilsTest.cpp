#include "social/teams/TeamDataUtils.h"

#include <gtest/gtest.h>
#include <teamData.pb.h>

namespace game {
TEST(TeamDataUtilsTest, ItsMembersTellWhoLeadsATeamAndHowFarItIs) {
  pb::TeamData team;
  EXPECT_EQ(TeamDataUtils::TeamLeader(team), nullptr);
  EXPECT_EQ(TeamDataUtils::TeamScore(team), 0);
  for (const auto& [level, rank] : {std::pair(40, 0), {25, 1}, {90, 1}}) {
    auto& member = *team.add_teammembers();
    member.set_level(level);
    member.set_rank(rank);
  }
  EXPECT_EQ(TeamDataUtils::TeamLeader(team), &team.teammembers(1));
  EXPECT_EQ(TeamDataUtils::TeamScore(team), 155);
}
}  // namespace game
