#pragma once
#include <algorithm>
#include <functional>

#include "events/standings/EventStandings.h"

namespace game {
// A member of the player's team in an event that teams play, as the server tells of him.
struct TeamEventMember {
  int64_t UserId;
  std::string Nickname;
  int Progress;       // what he has brought to this team
  bool IsRestrained;  // his share belongs to another one
  ProfileViewModel Look;
};

// All of them in one order, which list, ranks and prizes have in common: who has brought most comes first, and who has
// brought the same keeps his place.
class TeamMembers {
 public:
  TeamMembers() = default;
  template <class Records>
  explicit TeamMembers(const Records& records) {
    for (const auto& each : records) {
      std::string name;
      if constexpr (requires { each.nickname(); })
        name = each.nickname();
      else
        name = each.name();
      const int progress = std::max(each.progress(), 0);
      _all.insert(std::ranges::upper_bound(_all, progress, std::greater(), &TeamEventMember::Progress),
                  {each.userid(), name, progress, each.isrestrained(),
                   ProfileRandomUtil::LookOf(each.userid(), each.avatarid(), each.frameid(), each.badgeid())});
    }
  }

  // From 1 on, among those who have brought something; 0 for all others.
  int RankOf(int64_t userId) const;
  // The whole team, below each other: who has brought something, who has not yet, and who can not this time. `rewards`
  // tells what a rank pays. Empty while the server has not told who is in the team.
  EventStandings::Players List(const std::function<std::vector<RewardData>(int rank)>& rewards) const;

 private:
  std::vector<TeamEventMember> _all;
};
}  // namespace game
