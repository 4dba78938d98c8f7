// The duck race of the stand-in server: two others dig against the player, and one more with each stage that he wins.
#include <duckRaceInfoMessage.pb.h>
#include <duckRaceInfoResponseMessage.pb.h>
#include <joinDuckRaceMessage.pb.h>
#include <joinDuckRaceResponseMessage.pb.h>
#include <setDuckRaceStateMessage.pb.h>

#include <algorithm>
#include <ctime>

#include "tools/live/GameServer.h"
#include "tools/live/LiveClock.h"

using namespace game;

namespace {
// A race uses the first 2 + stage rows, and the stage is at most 2, so four rows are just enough.
// Raising that limit needs more rows here.
constexpr struct {
  const char* Name;
  int Seconds;  // for each level
} Others[] = {{"Matilda", 150}, {"Otto", 210}, {"", 260}, {"Yuki", 180}};

// A race begins with each join, and ends when the game says so.
pb::DuckRaceInfoMeta Player(const LivePlayer& asker, int eventId, bool isJoining) {
  // Nothing about the race is stored: it is worked out each time from the last join and the last
  // state that the player sent for this event.
  constexpr int won = 3, lost = 4;
  const auto join = asker.LastSaid<pb::JoinDuckRaceMessage>(pb::JOIN_DUCK_RACE_MSG, eventId);
  const auto state = asker.LastSaid<pb::SetDuckRaceStateMessage>(pb::SET_DUCK_RACE_STATE_MSG, eventId);
  const bool hasJoined = join.eventid() != 0;
  // A join always starts a race, even if the last state still says won or lost from the one
  // before.
  const bool isRacing = isJoining || (hasJoined && state.state() != won && state.state() != lost);
  pb::DuckRaceInfoMeta player;
  player.set_eventid(eventId);
  // The booleans count as 0 or 1: a join that names 0 tries makes this 1, and a won race at stage
  // 1 gives 2 wins. With 3 wins the stage stays 2.
  player.set_trycount(join.trycount() + hasJoined);
  player.set_wincount(state.stage() + (state.state() == won));
  player.set_stage(std::min(player.wincount(), 2));
  if (!isRacing) return player;
  player.set_state(1);
  player.set_startlevel(join.startlevel());
  // On a join the last state may still belong to the previous race, so its progress is not used.
  player.set_progress(isJoining ? 0 : state.progress());
  // Both times are counted from the moment of this answer.
  player.set_starttime(int(LiveClock::Now()));
  player.set_endtime(player.starttime() + 48 * 3600);
  for (int i = 0; i < 2 + player.stage(); ++i) {
    auto& opponent = *player.mutable_opponents()->add_opponents();
    opponent.set_id(21 + i);
    opponent.set_nickname(Others[i].Name);
    // Ten times in a pattern of three: 150 seconds become 150, 170, 190, 150 and so on.
    for (int step = 0; step < 10; ++step) opponent.add_interval(Others[i].Seconds + 20 * (step % 3));
  }
  return player;
}

const Listed<LiveAnswer> Info{{pb::DUCK_RACE_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  pb::DuckRaceInfoResponseMessage answer;
  const auto asked = asker.LastSaid<pb::DuckRaceInfoMessage>(pb::DUCK_RACE_INFO_MSG);
  *answer.mutable_info() = Player(asker, asked.eventid(), false);
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Join{{pb::JOIN_DUCK_RACE_MSG, [](LivePlayer& asker, LiveWorld&) {
  pb::JoinDuckRaceResponseMessage answer;
  const auto asked = asker.LastSaid<pb::JoinDuckRaceMessage>(pb::JOIN_DUCK_RACE_MSG);
  *answer.mutable_info() = Player(asker, asked.eventid(), true);
  return answer.SerializeAsString();
}}};
}  // namespace
