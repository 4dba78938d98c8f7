#pragma once
#include <HelmetRush/getHelmetRushInfoMessage.pb.h>
#include <HelmetRush/getHelmetRushInfoResponseMessage.pb.h>
#include <HelmetRush/joinHelmetRushMessage.pb.h>
#include <HelmetRush/joinHelmetRushResponseMessage.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>
#include <HelmetRush/setHelmetRushStateResponseMessage.pb.h>

#include "events/EventQuestion.h"
#include "events/helmetrush/HelmetRushEventService.h"

namespace game {
// The sync id of the last answer about the event.
inline int GetHelmetRushSyncId(int64_t eventId) {
  return HelmetRushEventService::Instance().GetMostRecentSyncId(int(eventId));
}
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage>
using HelmetRushQuestion = EventQuestion<Type, RequestMessage, AnswerMessage, GetHelmetRushSyncId>;

// Asks how the player stands, and for the list of all who race with him if `sendParticipantList` is set.
class GetHelmetRushInfoCommand final
    : public HelmetRushQuestion<pb::GET_HELMET_RUSH_INFO_MSG, pb::GetHelmetRushInfoMessage,
                                pb::GetHelmetRushInfoResponseMessage> {
 public:
  GetHelmetRushInfoCommand(int eventId, bool sendParticipantList, Reply onReply, Callback<> onFail)
      : EventQuestion(eventId, std::move(onReply), std::move(onFail)) {
    _request.set_sendparticipantlist(sendParticipantList);
  }
};

// Tells the server that the player has seen the event, and takes part.
class JoinHelmetRushCommand final : public HelmetRushQuestion<pb::JOIN_HELMET_RUSH_MSG, pb::JoinHelmetRushMessage,
                                                              pb::JoinHelmetRushResponseMessage> {
 public:
  JoinHelmetRushCommand(int eventId, bool isMarathonActive, Reply onReply, Callback<> onFail)
      : EventQuestion(eventId, std::move(onReply), std::move(onFail)) {
    _request.set_ismarathonactive(isMarathonActive);
  }
};

// Tells the server what the player has won and claimed. The first helmets bring him into a group.
class SetHelmetRushStateCommand final
    : public HelmetRushQuestion<pb::SET_HELMET_RUSH_STATE_MSG, pb::SetHelmetRushStateMessage,
                                pb::SetHelmetRushStateResponseMessage> {
 public:
  // `state` holds everything but the sync id.
  SetHelmetRushStateCommand(const pb::SetHelmetRushStateMessage& state, Reply onReply, Callback<> onFail,
                            std::vector<ServerClaim> claims)
      : EventQuestion(int(state.eventid()), std::move(onReply), std::move(onFail), std::move(claims)) {
    _request = state;
  }
};
}  // namespace game
