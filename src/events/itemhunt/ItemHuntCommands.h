#pragma once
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

#include "analytics/FeatureVariantData.h"
#include "backend/StoredCommandOf.h"
#include "database/dao/events/ItemHuntMetaDao.h"
#include "events/EventQuestion.h"

namespace game {
// The sync id of the last answer about the event.
int GetItemHuntSyncId(int64_t eventId);

// Tells the server that the player has seen the event, and takes part.
class JoinItemHuntCommand final
    : public CommandOf<pb::JOIN_ITEM_HUNT_MSG, pb::JoinItemHuntMessage, pb::JoinItemHuntResponseMessage> {
 public:
  explicit JoinItemHuntCommand(int eventId) { _request.set_eventid(eventId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};

// Asks for a group, after the player's first won level.
class JoinItemHuntChallengeCommand final
    : public StoredCommandOf<PriorityCommandType::JoinItemHuntChallengeCommand, pb::JOIN_ITEM_HUNT_CHALLENGE_MSG,
                             pb::JoinItemHuntChallengeMessage, pb::JoinItemHuntChallengeResponseMessage> {
 public:
  JoinItemHuntChallengeCommand() = default;
  JoinItemHuntChallengeCommand(int eventId, const std::string& matchConfigId, const FeatureVariantData& variant);

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override { request.set_syncid(GetItemHuntSyncId(request.eventid())); }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;
};

template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage>
using ItemHuntQuestion = EventQuestion<Type, RequestMessage, AnswerMessage, GetItemHuntSyncId>;

// Asks how the player stands, and for the list of all who hunt with him if `sendParticipantList` is set.
class GetItemHuntInfoCommand final : public ItemHuntQuestion<pb::GET_ITEM_HUNT_INFO_MSG, pb::GetItemHuntInfoMessage,
                                                             pb::GetItemHuntInfoResponseMessage> {
 public:
  GetItemHuntInfoCommand(int eventId, bool sendParticipantList, Reply onReply, Callback<> onFail)
      : EventQuestion(eventId, std::move(onReply), std::move(onFail)) {
    _request.set_shouldsendparticipantlist(sendParticipantList);
  }
};

// Tells the server what the player has found, and which lessons he has had.
class SetItemHuntStateCommand final
    : public StoredCommandOf<PriorityCommandType::SetItemHuntStateCommand, pb::SET_ITEM_HUNT_STATE_MSG,
                             pb::SetItemHuntStateMessage, pb::SetItemHuntStateResponseMessage> {
 public:
  SetItemHuntStateCommand() = default;
  explicit SetItemHuntStateCommand(const ItemHuntMetaEntity& meta);

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override { request.set_syncid(GetItemHuntSyncId(request.eventid())); }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;
};

// Claims the prize for the player's rank. The event is over for him then.
using ClaimItemHuntCommand =
    ItemHuntQuestion<pb::CLAIM_ITEM_HUNT_MSG, pb::ClaimItemHuntMessage, pb::ClaimItemHuntResponseMessage>;
}  // namespace game
