// The helmet rush of the stand-in server: fourteen others have their helmets already, and the player moves up among
// them.
#include <HelmetRush/getHelmetRushInfoResponseMessage.pb.h>
#include <HelmetRush/joinHelmetRushMessage.pb.h>
#include <HelmetRush/joinHelmetRushResponseMessage.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>
#include <HelmetRush/setHelmetRushStateResponseMessage.pb.h>

#include "tools/live/Rivals.h"

using namespace game;

namespace {
// Rebuilds the player's standing from his own recorded messages, so that all three answers below
// agree without any state kept here. The state is looked up by the event id of the join, so
// progress from another event does not count.
pb::HelmetRushInfoMeta Player(const LivePlayer& asker) {
  const auto join = asker.LastSaid<pb::JoinHelmetRushMessage>(pb::JOIN_HELMET_RUSH_MSG);
  const auto state = asker.LastSaid<pb::SetHelmetRushStateMessage>(pb::SET_HELMET_RUSH_STATE_MSG, join.eventid());
  // An unset protobuf number reads as 0, so event id 0 means that no state has come for this event
  // yet. Both tutorials are then still to be shown.
  const bool isNew = state.eventid() == 0;
  pb::HelmetRushInfoMeta player;
  player.set_eventid(join.eventid());
  player.set_ismarathonactive(join.ismarathonactive());
  player.set_progress(state.progress());
  player.set_levelwinstreak(state.levelwinstreak());
  player.set_isrankrewardclaimed(state.isrankrewardclaimed());
  player.set_lastclaimedmarathonstep(state.lastclaimedmarathonstep());
  player.set_iswaitingforfingertutorial(isNew || state.iswaitingforfingertutorial());
  player.set_iswaitingformarathontutorial(isNew || state.iswaitingformarathontutorial());
  // Without progress the group and rank stay unset. The sync ids below follow the same condition,
  // so the two must change together.
  if (state.progress() > 0) {
    player.set_groupid(7);
    player.set_rank(Rivals().RankOf(state.progress()));
  }
  return player;
}
const Listed<LiveAnswer> Join{{pb::JOIN_HELMET_RUSH_MSG, [](LivePlayer& asker, LiveWorld&) {
  pb::JoinHelmetRushResponseMessage answer;
  *answer.mutable_infometa() = Player(asker);
  return answer.SerializeAsString();
}}};
const Listed<LiveAnswer> Info{{pb::GET_HELMET_RUSH_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int notJoined = 1;
  pb::GetHelmetRushInfoResponseMessage answer;
  *answer.mutable_infometa() = Player(asker);
  Rivals().AddTo(answer, answer.infometa().progress(), asker);
  // The comparison becomes a number: 1 with progress, 0 without.
  answer.set_syncid(answer.infometa().progress() > 0);
  // The info meta is filled in even then, from empty messages.
  if (!asker.HasSaid(pb::JOIN_HELMET_RUSH_MSG)) answer.set_status(notJoined);
  return answer.SerializeAsString();
}}};
// Sync id 1 says that the player has a group.
const Listed<LiveAnswer> State{{pb::SET_HELMET_RUSH_STATE_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int hasFoundGroup = 1;
  pb::SetHelmetRushStateResponseMessage answer;
  *answer.mutable_infometa() = Player(asker);
  const bool hasGroup = answer.infometa().progress() > 0;
  const auto state = asker.LastSaid<pb::SetHelmetRushStateMessage>(pb::SET_HELMET_RUSH_STATE_MSG);
  // Tells of the group only while the game's own sync id is behind. With progress 3 and sync id 0
  // the answer has status 1 and sync id 1; once the game sends sync id 1, the status stays unset.
  if (hasGroup && state.syncid() < 1) answer.set_status(hasFoundGroup);
  answer.set_syncid(hasGroup);
  return answer.SerializeAsString();
}}};
}  // namespace
