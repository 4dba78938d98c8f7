// The coin frenzy of the stand-in server: it keeps the player's progress, and notices when he has played on another
// device.
#include <CoinFrenzy/getCoinFrenzyInfoMessage.pb.h>
#include <CoinFrenzy/getCoinFrenzyInfoResponseMessage.pb.h>
#include <CoinFrenzy/joinCoinFrenzyMessage.pb.h>
#include <CoinFrenzy/joinCoinFrenzyResponseMessage.pb.h>
#include <CoinFrenzy/setCoinFrenzyInfoMessage.pb.h>
#include <CoinFrenzy/setCoinFrenzyInfoResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include <ranges>

#include "tools/live/LiveWorld.h"

using namespace game;

namespace {
struct Frenzy {
  pb::CoinFrenzyInfoMeta Record;
  int SyncId = 0;  // 0 before the player has joined
  // 0 never matches, so a device that sends 0 is not taken for one that has joined.
  bool IsKnownAs(int syncId) const { return SyncId && SyncId == syncId; }
};
struct Frenzies {
  std::map<int64_t, Frenzy> ByOffer;
};
// These numbers go to the game as the status, so they must not be renumbered.
enum Status { Known = 0, Unknown = 1, OtherOffer = 2, OutOfSync = 3 };

// The record is attached once the player has joined. Before that the answer has just the status
// and a sync id of 0.
template <class Answer>
std::string Tell(const Frenzy& frenzy, int status) {
  Answer answer;
  answer.set_status(status);
  answer.set_syncid(frenzy.SyncId);
  if (frenzy.SyncId) *answer.mutable_infometa() = frenzy.Record;
  return answer.SerializeAsString();
}
Frenzy& FrenzyOf(LivePlayer& player, int64_t offerId) {
  // Asking for an unknown offer creates an empty entry. An entry alone therefore does not mean
  // that the offer was begun; SyncId tells that.
  return player.Records.Of<Frenzies>().ByOffer[offerId];
}

const Listed<LiveAnswer> Join{{pb::JOIN_COIN_FRENZY_MSG, [](LivePlayer& asker, LiveWorld&) {
  const auto said = asker.LastSaid<pb::JoinCoinFrenzyMessage>(pb::JOIN_COIN_FRENZY_MSG);
  Frenzy& frenzy = FrenzyOf(asker, said.offerid());
  // A repeated join leaves the progress alone and returns the record as it is.
  if (frenzy.SyncId == 0) {
    frenzy.SyncId = 1;
    frenzy.Record.set_offerid(said.offerid());
    frenzy.Record.set_iswaitingfortutorial(true);
  }
  return Tell<pb::JoinCoinFrenzyResponseMessage>(frenzy, Known);
}}};
const Listed<LiveAnswer> Get{{pb::GET_COIN_FRENZY_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  const auto said = asker.LastSaid<pb::GetCoinFrenzyInfoMessage>(pb::GET_COIN_FRENZY_INFO_MSG);
  const Frenzy& frenzy = FrenzyOf(asker, said.offerid());
  using Answer = pb::GetCoinFrenzyInfoResponseMessage;
  // Either way the answer carries the server's record and sync id, so a device that is out of step
  // gets the current state along with the status.
  if (frenzy.SyncId) return Tell<Answer>(frenzy, frenzy.IsKnownAs(said.syncid()) ? Known : OutOfSync);
  // A new device does not know yet which offer its player has begun.
  for (const auto& [id, other] : asker.Records.Of<Frenzies>().ByOffer | std::views::reverse)
    if (other.SyncId) return Tell<Answer>(other, OtherOffer);
  // Reached when the player has joined no offer at all. The loop before it goes from the highest
  // offer id down.
  return Tell<Answer>(frenzy, Unknown);
}}};
const Listed<LiveAnswer> Set{{pb::SET_COIN_FRENZY_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  const auto said = asker.LastSaid<pb::SetCoinFrenzyInfoMessage>(pb::SET_COIN_FRENZY_INFO_MSG);
  Frenzy& frenzy = FrenzyOf(asker, said.offerid());
  // Compared before the id is raised. If two devices both know id 1, the first to write is stored
  // and gets 2; the second still says 1, changes nothing, and gets the first one's record with
  // OutOfSync.
  const bool isCurrent = frenzy.IsKnownAs(said.syncid());
  if (isCurrent) {
    ++frenzy.SyncId;
    frenzy.Record.set_ispurchased(said.ispurchased());
    frenzy.Record.set_progress(said.progress());
    frenzy.Record.set_claimstate(said.claimstate());
    frenzy.Record.set_iswaitingfortutorial(said.iswaitingfortutorial());
    frenzy.Record.set_isfinished(said.isfinished());
  }
  return Tell<pb::SetCoinFrenzyInfoResponseMessage>(frenzy, isCurrent ? Known : OutOfSync);
}}};
}  // namespace
