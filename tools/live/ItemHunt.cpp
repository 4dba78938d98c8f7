// The item hunt of the stand-in server. The first won level puts the player into a group, whose other members have
// found their things already.
#include <ItemHunt/claimItemHuntMessage.pb.h>
#include <ItemHunt/claimItemHuntResponseMessage.pb.h>
#include <ItemHunt/getItemHuntInfoMessage.pb.h>
#include <ItemHunt/getItemHuntInfoResponseMessage.pb.h>
#include <ItemHunt/joinItemHuntChallengeMessage.pb.h>
#include <ItemHunt/joinItemHuntChallengeResponseMessage.pb.h>
#include <ItemHunt/joinItemHuntMessage.pb.h>
#include <ItemHunt/joinItemHuntResponseMessage.pb.h>
#include <ItemHunt/setItemHuntStateMessage.pb.h>
#include <ItemHunt/setItemHuntStateResponseMessage.pb.h>

#include "tools/live/Rivals.h"

using namespace game;

namespace {
constexpr Rivals Others{10};

// Works out the player's standing from his recorded messages for one event; nothing else is stored
// for the hunt. Each answer below goes through here, so a new field needs to be set only once.
pb::ItemHuntInfoMeta Player(const LivePlayer& asker) {
  // A player who had joined before this server was started only asks for his progress.
  const int64_t id = asker.HasSaid(pb::JOIN_ITEM_HUNT_MSG)
                         ? asker.LastSaid<pb::JoinItemHuntMessage>(pb::JOIN_ITEM_HUNT_MSG).eventid()
                         : asker.LastSaid<pb::GetItemHuntInfoMessage>(pb::GET_ITEM_HUNT_INFO_MSG).eventid();
  const auto state = asker.LastSaid<pb::SetItemHuntStateMessage>(pb::SET_ITEM_HUNT_STATE_MSG, id);
  const auto challenge = asker.LastSaid<pb::JoinItemHuntChallengeMessage>(pb::JOIN_ITEM_HUNT_CHALLENGE_MSG, id);
  // Event id 0 is that of an empty message: no state was sent for this event, so all three
  // tutorials still wait.
  const bool isNew = state.eventid() == 0;
  pb::ItemHuntInfoMeta player;
  player.set_eventid(id);
  player.set_boostedprogress(state.boostedprogress());
  player.set_nonboostedprogress(state.nonboostedprogress());
  player.set_collecteditemcount(state.collecteditemcount());
  player.set_totalboostbarprogress(state.totalboostbarprogress());
  player.set_boostendtime(state.boostendtime());
  player.set_iswaitingforfingertutorial(isNew || state.iswaitingforfingertutorial());
  player.set_iswaitingforgameplaytutorial(isNew || state.iswaitingforgameplaytutorial());
  player.set_iswaitingforboostmodetutorial(isNew || state.iswaitingforboostmodetutorial());
  // Having sent the message is what counts here, as with the claim below: an event id other than 0
  // shows that there is one for this event.
  player.set_isjoinedtochallenge(challenge.eventid() != 0);
  player.set_isfinished(asker.LastSaid<pb::ClaimItemHuntMessage>(pb::CLAIM_ITEM_HUNT_MSG, id).eventid() != 0);
  player.set_groupid(player.isjoinedtochallenge() ? 7 : 0);
  return player;
}
// Serves the four messages that change something. The handler is not handed the message itself but
// reads it back through Player, so it must be recorded before this runs. Any answer type with an
// info meta fits.
template <class Answer>
std::string Reply(LivePlayer& asker, LiveWorld&) {
  Answer answer;
  *answer.mutable_infometa() = Player(asker);
  return answer.SerializeAsString();
}

using Entry = Listed<LiveAnswer>;
const Entry Join{{pb::JOIN_ITEM_HUNT_MSG, &Reply<pb::JoinItemHuntResponseMessage>}};
const Entry JoinChallenge{{pb::JOIN_ITEM_HUNT_CHALLENGE_MSG, &Reply<pb::JoinItemHuntChallengeResponseMessage>}};
const Entry State{{pb::SET_ITEM_HUNT_STATE_MSG, &Reply<pb::SetItemHuntStateResponseMessage>}};
const Entry Claim{{pb::CLAIM_ITEM_HUNT_MSG, &Reply<pb::ClaimItemHuntResponseMessage>}};
const Entry Info{{pb::GET_ITEM_HUNT_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int notJoined = 1;
  pb::GetItemHuntInfoResponseMessage answer;
  *answer.mutable_infometa() = Player(asker);
  const auto& player = answer.infometa();
  // The others appear only after the challenge is joined. Both kinds of progress count for the
  // player's place: 30 boosted and 12 not boosted make 42.
  if (player.isjoinedtochallenge()) Others.AddTo(answer, player.boostedprogress() + player.nonboostedprogress(), asker);
  // Both messages must be missing. Someone whose join was never heard here but who has joined the
  // challenge of the event he asks about is still taken as a member.
  if (!asker.HasSaid(pb::JOIN_ITEM_HUNT_MSG) && !player.isjoinedtochallenge()) answer.set_status(notJoined);
  return answer.SerializeAsString();
}}};
}  // namespace
