// The season pass of the stand-in server. It keeps what the player has reached, and refuses a state that does not
// follow the last one, as when he plays with two phones.
#include <getPassStateMessage.pb.h>
#include <getPassStateResponseMessage.pb.h>
#include <joinPassMessage.pb.h>
#include <joinPassResponseMessage.pb.h>
#include <messageTypes.pb.h>
#include <setPassStateMessage.pb.h>
#include <setPassStateResponseMessage.pb.h>

#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
// Each pass has a state and a sync number of its own, so progress in one does not put another out
// of step.
struct Passes {
  std::map<int, pb::PassStateMetaData> States;  // by pass
};

const Listed<LiveAnswer> Tell{{pb::GET_PASS_STATE_MSG, [](LivePlayer& asker, LiveWorld&) {
  enum { Known = 0, NotJoined = 1 };
  const int id = asker.LastSaid<pb::GetPassStateMessage>(pb::GET_PASS_STATE_MSG).passid();
  const auto& states = asker.Records.Of<Passes>().States;
  // `find` adds nothing to the map, so asking about a pass does not join it.
  const auto state = states.find(id);
  pb::GetPassStateResponseMessage answer;
  answer.set_status(state == states.end() ? NotJoined : Known);
  if (state != states.end()) *answer.mutable_statemetadata() = state->second;
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Join{{pb::JOIN_PASS_MSG, [](LivePlayer& asker, LiveWorld&) {
  enum { Joined = 0, JoinedFirstPass = 1, Known = 2 };
  const int id = asker.LastSaid<pb::JoinPassMessage>(pb::JOIN_PASS_MSG).passid();
  auto& states = asker.Records.Of<Passes>().States;
  // Must be read before `try_emplace`, which fills the map. The player's first pass gives 1, a
  // further one 0, and one that he has joined before gives 2 and keeps its progress.
  const bool isFirst = states.empty();
  const auto [state, isNew] = states.try_emplace(id);
  state->second.set_id(id);
  pb::JoinPassResponseMessage answer;
  answer.set_status(isFirst ? JoinedFirstPass : isNew ? Joined : Known);
  *answer.mutable_statemetadata() = state->second;
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Take{{pb::SET_PASS_STATE_MSG, [](LivePlayer& asker, LiveWorld&) {
  enum { Stored = 0, NotJoined = 1, OutOfSync = 2 };
  const auto told = asker.LastSaid<pb::SetPassStateMessage>(pb::SET_PASS_STATE_MSG);
  auto& states = asker.Records.Of<Passes>().States;
  const auto found = states.find(told.passid());
  pb::SetPassStateResponseMessage answer;
  // A state must carry the number of the stored one, which is 0 after a join. A state sent with 0
  // is then stored and answered with 1. A second phone that still sends 0 gets `OutOfSync`, and
  // the stored state stays as it is. The refusal holds just the status, so the phone has to fetch
  // the state by the request that `Tell` answers.
  if (found == states.end() || found->second.syncid() != told.syncid()) {
    answer.set_status(found == states.end() ? NotJoined : OutOfSync);
    return answer.SerializeAsString();
  }
  auto& state = found->second;
  state.set_progress(told.progress());
  state.set_freeclaimstate(told.freeclaimstate());
  state.set_passclaimstate(told.passclaimstate());
  state.set_passactivated(told.passactivated());
  state.set_syncid(state.syncid() + 1);
  // The device needs this number for its next state. The status stays unset and reads as 0, which
  // is `Stored`.
  answer.set_syncid(state.syncid());
  return answer.SerializeAsString();
}}};
}  // namespace
