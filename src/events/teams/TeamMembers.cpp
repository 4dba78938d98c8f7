#include "events/teams/TeamMembers.h"

#include <teamData.pb.h>

#include "foundation/texts/FastLocalize.h"
#include "protocol/Messages.h"
#include "social/teams/SocialService.h"

namespace game {
int TeamMembers::RankOf(int64_t userId) const {
  int rank = 0;
  for (const TeamEventMember& member : _all) {
    if (member.IsRestrained || member.Progress == 0) continue;
    ++rank;
    if (member.UserId == userId) return rank;
  }
  return 0;
}

EventStandings::Players TeamMembers::List(const std::function<std::vector<RewardData>(int rank)>& rewards) const {
  const pb::TeamData* team = SocialService::Instance().Team();
  EventStandings::Players players;
  if (!team) return players;
  const auto add = [&](int64_t userId, const std::string& nickname, int progress, const ProfileViewModel& look) {
    const int rank = int(players.size()) + 1;
    auto& player = *players.emplace_back(std::make_shared<StandingsPlayer>(rank, userId, nickname, progress, look));
    if (const auto* member = SocialService::Instance().FindMember(userId)) player.ActivePassId = member->activepassid();
  };
  const auto beginSection = [&players](size_t first, const char* term) {
    if (first < players.size()) players[first]->Heading = FastLocalize::Get(term);
  };

  for (const TeamEventMember& each : _all)
    if (!each.IsRestrained && each.Progress != 0) {
      add(each.UserId, each.Nickname, each.Progress, each.Look);
      players.back()->Rewards = rewards(players.back()->Rank);
    }
  size_t first = players.size();
  for (const pb::TeamMemberData& member : team->teammembers()) {
    const auto told = std::ranges::find(_all, member.userid(), &TeamEventMember::UserId);
    if (told == _all.end() || (!told->IsRestrained && told->Progress == 0))
      add(member.userid(), member.nickname(), 0,
          ProfileRandomUtil::LookOf(member.userid(), member.avatarid(), member.frameid(), member.badgeid()));
  }
  beginSection(first, "non_contributor");
  first = players.size();
  for (const TeamEventMember& each : _all)
    if (each.IsRestrained) add(each.UserId, each.Nickname, 0, each.Look);
  beginSection(first, "new_member");
  return players;
}
}  // namespace game
