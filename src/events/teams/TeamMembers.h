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
  bool IsRestrained;  // he has collected for another team in this event
  ProfileViewModel Look;
};

// All members, in the order that the list, the ranks and the prizes share: by progress, and equals as the server lists
// them.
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

  // The rank of a member, from 1, among those who have brought something; 0 for all others.
  int RankOf(int64_t userId) const;
  // The rows of the whole team: first members who have brought something, then those who have not yet, then those who
  // are restrained. `rewards` tells what a rank pays. Empty until the server has told who is in the team.
  EventStandings::Players List(const std::function<std::vector<RewardData>(int rank)>& rewards) const;

 private:
  std::vector<TeamEventMember> _all;
};
}  // namespace game
