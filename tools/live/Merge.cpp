// The merge event of the stand-in server. It keeps the last state that a device sends, unless another device has played
// since.
#include <Merge/getMergeInfoMessage.pb.h>
#include <Merge/getMergeInfoResponseMessage.pb.h>
#include <Merge/joinMergeMessage.pb.h>
#include <Merge/joinMergeResponseMessage.pb.h>
#include <Merge/setMergeStateMessage.pb.h>
#include <Merge/setMergeStateResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
// What a player has of the merge event, kept in his `Records`. `Join` and `State` raise `SyncId`
// whenever they change `Info`, so the number tells which state a device has seen last.
struct MergePlayer {
  pb::MergeInfoMeta Info = {};  // without an event until the player has joined one
  int SyncId = 0;
};
// The three answers share these fields, so one template fills them. A refusal carries the kept
// state and its number as well, which lets a device that is behind catch up from the answer
// itself.
template <class Answer>
std::string Reply(const MergePlayer& player, int status) {
  Answer answer;
  answer.set_status(status);
  *answer.mutable_infometa() = player.Info;
  answer.set_syncid(player.SyncId);
  return answer.SerializeAsString();
}

const Listed<LiveAnswer> Join{{pb::JOIN_MERGE_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int joined = 0, alreadyJoined = 2;
  auto& player = asker.Records.Of<MergePlayer>();
  const auto id = asker.LastSaid<pb::JoinMergeMessage>(pb::JOIN_MERGE_MSG).eventid();
  // A repeated join has to stop here, because `Clear` below would wipe the board.
  if (player.Info.eventid() == id) return Reply<pb::JoinMergeResponseMessage>(player, alreadyJoined);
  player.Info.Clear();
  player.Info.set_eventid(id);
  // The count goes on from the event before and does not restart, so a number from before the join
  // no longer fits.
  ++player.SyncId;
  return Reply<pb::JoinMergeResponseMessage>(player, joined);
}}};
const Listed<LiveAnswer> Info{{pb::GET_MERGE_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int known = 0, notJoined = 1, needSync = 3;
  const auto& player = asker.Records.Of<MergePlayer>();
  const auto asked = asker.LastSaid<pb::GetMergeInfoMessage>(pb::GET_MERGE_INFO_MSG);
  const bool hasJoined = player.Info.eventid() == asked.eventid();
  // The event is checked before the number, so a device that asks about another event gets
  // `notJoined` even if its number happens to fit.
  return Reply<pb::GetMergeInfoResponseMessage>(player, !hasJoined                        ? notJoined
                                                        : asked.syncid() == player.SyncId ? known
                                                                                          : needSync);
}}};
const Listed<LiveAnswer> State{{pb::SET_MERGE_STATE_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int taken = 0, needSync = 3;
  auto& player = asker.Records.Of<MergePlayer>();
  const auto said = asker.LastSaid<pb::SetMergeStateMessage>(pb::SET_MERGE_STATE_MSG);
  // The player may have joined before this server was started.
  const bool isNew = player.Info.eventid() != said.eventid();
  // With `SyncId` at 4, a state sent with 4 is stored and answered with 5. A second device that
  // still sends 4 then gets `needSync` with the stored state, and nothing is overwritten. For a
  // new event the number is not compared, as there is no state here that it could follow.
  if (!isNew && said.syncid() != player.SyncId) return Reply<pb::SetMergeStateResponseMessage>(player, needSync);
  player.Info.set_eventid(said.eventid());
  player.Info.set_iswaitingfortutorial(said.iswaitingfortutorial());
  player.Info.set_iswaitingforgameplaytutorial(said.iswaitingforgameplaytutorial());
  player.Info.set_iswaitingforrewardtutorial(said.iswaitingforrewardtutorial());
  player.Info.set_iscompleted(said.iscompleted());
  player.Info.set_boarddata(said.boarddata());
  player.Info.set_energycount(said.energycount());
  player.Info.set_totalcollectedenergydata(said.totalcollectedenergydata());
  player.Info.set_hasseenjoindialog(said.hasseenjoindialog());
  ++player.SyncId;
  return Reply<pb::SetMergeStateResponseMessage>(player, taken);
}}};
}  // namespace
