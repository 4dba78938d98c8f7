/*
 * Builds a fixed set of teams with invented members and lets players found or join teams among
 * them. The teams live in the world's records, and `In` is the way to them: it makes them on first
 * use and brings the players' own entries up to date. The other methods then search the member
 * lists, which are the sole record of who is in which team. `TeamOf` is the base for the rest, as
 * `Found` and `Join` use it to keep a player from entering a second team.
 */
#include "tools/live/Team.h"

#include <messageTypes.pb.h>
#include <setNicknameMessage.pb.h>

#include <algorithm>

#include "tools/live/LiveClock.h"

using namespace game;

namespace {
struct Known {
  int64_t Id;
  int Badge;
  const char* Name;
  int Count, Score, Level;
  const char* Text;
};
// The ids run from 11 to 20 without a gap, and the constructor relies on that when it numbers the
// members. `Count` is how many members it makes.
constexpr Known All[] = {{11, 10, "The Sprockets", 34, 950, 20, "We help before you ask."},
                         {12, 15, "Tin Ducks", 50, 910, 20, "Quack."},
                         {13, 4, "Wind-Ups", 41, 745, 20, "A little every day."},
                         {14, 9, "Button Club", 28, 690, 20, "All buttons are welcome!"},
                         {15, 14, "Loom Lions", 50, 655, 50, "Loud, but kind."},
                         {16, 3, "Night Gears", 19, 520, 20, "Friends only."},
                         {17, 8, "Red Thread", 44, 480, 20, "Lives for everybody."},
                         {18, 13, "Toy Box", 47, 455, 100, "For those who have seen a lot."},
                         {19, 2, "Happy Bolts", 36, 300, 20, "We play for fun."},
                         {20, 7, "Tea & Cogs", 12, 215, 20, "Tea is at four."}};
// The leaderboard shows these thirty, three of each team.
constexpr const char* Known30[] = {
    "Cogsworth", "Pippa", "Tinker", "Bolt",  "Marigold", "Spindle", "Otto",   "Juno",   "Wren",    "Basil",
    "Hazel",     "Fenn",  "Clover", "Rusty", "Button",   "Pepper",  "Sprout", "Nutmeg", "Biscuit", "Thimble",
    "Juniper",   "Mossy", "Pebble", "Ziggy", "Dot",      "Felix",   "Greta",  "Hugo",   "Ivy",     "Jasper"};
// Names for the members after the first three of a team. There are 47, a prime number, so the
// steps by which the constructor walks through them repeat no name within a team of up to 50.
constexpr const char* Others[] = {
    "Kira",   "Lumi",   "Milo",  "Nora",  "Olive", "Poppy", "Quill",  "Rosie", "Sam",  "Tilda",  "Uma",  "Violet",
    "Willow", "Xaver",  "Yuki",  "Zelda", "Anton", "Bea",   "Caspar", "Daisy", "Emil", "Flora",  "Gus",  "Hattie",
    "Iggy",   "Jojo",   "Kaito", "Lotte", "Mina",  "Nils",  "Oda",    "Pelle", "Ruby", "Smilla", "Theo", "Ursula",
    "Vito",   "Winnie", "Yara",  "Zoe",   "Alma",  "Bruno", "Coco",   "Dario", "Elif", "Fynn",   "Gigi"};
}  // namespace

// The clock counts seconds and `_start` milliseconds. The value is widened first, so that the
// product fits.
LiveTeam::LiveTeam() : _start(int64_t(LiveClock::Now()) * 1000) {
  for (const Known& known : All) {
    pb::TeamData& data = Teams[known.Id].Data;
    auto& meta = *data.mutable_teammetadata();
    meta.set_teamid(known.Id);
    meta.set_name(known.Name);
    meta.set_badgeid(known.Badge);
    meta.set_count(known.Count);
    meta.set_level(known.Level);
    meta.set_teamtext(known.Text);
    meta.set_closed(known.Id == Closed);
    meta.set_score(known.Score);
    meta.set_helpcount(known.Score / 3);
    for (int i = 0; i < known.Count; ++i) {
      auto& member = *data.add_teammembers();
      // The first members of a team are those whom the leaderboard shows with it.
      const int person = int(known.Id - 11) + 10 * i;
      // The team gives the last digit and the place in the team the rest, so no two of these
      // members share a number. Team 11 has persons 0, 10 and 20 in front: Cogsworth, Hazel and
      // Juniper.
      member.set_userid(2000 + person);
      // From person 30 on the name comes from `Others`. Person 31, the fourth of team 12, gets (3
      // + 155) % 47 = 17, which is Bea. The next in the same team is always 4 names further on.
      member.set_nickname(person < int(std::size(Known30))
                              ? Known30[person]
                              : Others[size_t(person / 10 + 5 * person) % std::size(Others)]);
      // The first member gets rank 1, which `LedBy` takes for the leader, and the others get 0.
      member.set_rank(i == 0);
      member.set_level(420 - 9 * i);
      member.set_helps(i * 7 % 23);
      member.set_avatarid(1 + (person * 5) % 14);
      member.set_frameid(1 + person % 4);
    }
    Remember(Teams[known.Id]);
  }
}

LiveTeam& LiveTeam::In(LiveWorld& world) {
  auto& teams = world.Records.Of<LiveTeam>();
  for (auto& [id, player] : world.Players) {
    if (player.Said.empty()) continue;
    // The pointer stays good when more players are made, because a `std::map` does not move its
    // elements.
    teams._players[id] = &player;
    // `MemberOf` sets neither rank nor helps, so the merge leaves those as the team has them. The
    // search cannot miss, as `TeamOf` has just found the player in this list.
    if (Team* const team = teams.TeamOf(id))
      std::ranges::find(*team->Data.mutable_teammembers(), id, &pb::TeamMemberData::userid)
          ->MergeFrom(MemberOf(player));
  }
  return teams;
}
// Knows the players whom `In` has entered, and gives null for other ids, such as a player who has
// not sent anything yet.
LivePlayer* LiveTeam::FindPlayer(int64_t userId) const {
  const auto found = _players.find(userId);
  return found == _players.end() ? nullptr : found->second;
}

LiveTeam::Team* LiveTeam::TeamOf(int64_t userId) {
  const auto found = std::ranges::find_if(Teams, [&](const auto& team) {
    return std::ranges::count(team.second.Data.teammembers(), userId, &pb::TeamMemberData::userid) > 0;
  });
  return found == Teams.end() ? nullptr : &found->second;
}
// Null both for a player without a team and for one who is not the leader of his.
LiveTeam::Team* LiveTeam::LedBy(int64_t userId) {
  constexpr int leader = 1;
  Team* const team = TeamOf(userId);
  if (!team) return nullptr;
  return std::ranges::find(team->Data.teammembers(), userId, &pb::TeamMemberData::userid)->rank() == leader ? team
                                                                                                            : nullptr;
}
// Name from the last nickname message, the rest from the synced state. The rank stays 0, so a
// newcomer is no leader until `Found` makes him one.
pb::TeamMemberData LiveTeam::MemberOf(const LivePlayer& player) {
  pb::TeamMemberData member;
  member.set_userid(player.Id);
  member.set_nickname(player.LastSaid<pb::SetNicknameMessage>(pb::SET_NICKNAME_MSG).name());
  member.set_level(player.State.inventory().level());
  member.set_avatarid(player.State.avatarid());
  member.set_frameid(player.State.frameid());
  member.set_badgeid(player.State.badgeid());
  return member;
}
int64_t LiveTeam::Found(const pb::TeamMetaData& wish, const pb::TeamMemberData& founder) {
  if (TeamOf(founder.userid())) return 0;
  // The map is sorted, so the last key is the highest id, and the first team that is founded gets
  // 21. `Teams` must not be empty here, which the constructor sees to. A result of 0 can thus
  // stand for a refusal.
  const int64_t id = Teams.rbegin()->first + 1;
  pb::TeamData& data = Teams[id].Data;
  *data.mutable_teammetadata() = wish;
  // Has to follow the copy of `wish`, so that the id and the count are the server's and not what
  // the player sent.
  data.mutable_teammetadata()->set_teamid(id);
  data.mutable_teammetadata()->set_count(1);
  *data.add_teammembers() = founder;
  data.mutable_teammembers(0)->set_rank(1);
  return id;
}
// Gives 0 when the newcomer is in, or else the reason for the refusal. A team that does not exist
// is reported as `blocked`, and a player who has a team hears `hasTeam` even if the one he wants
// is full.
int LiveTeam::Join(int64_t teamId, const pb::TeamMemberData& newcomer) {
  constexpr int full = 1, hasTeam = 2, blocked = 3;
  const auto found = Teams.find(teamId);
  if (found == Teams.end()) return blocked;
  if (TeamOf(newcomer.userid())) return hasTeam;
  pb::TeamData& data = found->second.Data;
  // Teams 12 and 15 start with 50 members and are full from the beginning.
  if (data.teammembers_size() >= 50) return full;
  *data.add_teammembers() = newcomer;
  // Taken from the list and not counted up, so the number shown cannot drift away from the
  // members.
  data.mutable_teammetadata()->set_count(data.teammembers_size());
  Welcome(found->second, newcomer);
  return 0;
}
