#pragma once
#include <HelmetRush/getHelmetRushInfoMessage.pb.h>
#include <HelmetRush/getHelmetRushInfoResponseMessage.pb.h>
#include <HelmetRush/joinHelmetRushMessage.pb.h>
#include <HelmetRush/joinHelmetRushResponseMessage.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>
#include <HelmetRush/setHelmetRushStateResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "events/helmetrush/HelmetRushEventService.h"

namespace game {
// What the commands of the helmet rush have in common: the service reads all of their answers.
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage>
class HelmetRushCommand : public CommandOf<Type, RequestMessage, AnswerMessage> {
 public:
  using Reply = Callback<const AnswerMessage&>;

 protected:
  HelmetRushCommand(int eventId, Reply onReply, Callback<> onFail)
      : _onReply(std::move(onReply)), _onFail(std::move(onFail)) {
    this->_request.set_eventid(eventId);
  }

 private:
  void FillLate(RequestMessage& request) const override {
    request.set_syncid(HelmetRushEventService::Instance().GetMostRecentSyncId(int(request.eventid())));
  }
  void OnReply(const AnswerMessage& answer) override { _onReply(answer); }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Reply _onReply;
  const Callback<> _onFail;
};

// How the player stands, and all who race with him where that is asked for.
class GetHelmetRushInfoCommand final
    : public HelmetRushCommand<pb::GET_HELMET_RUSH_INFO_MSG, pb::GetHelmetRushInfoMessage,
                               pb::GetHelmetRushInfoResponseMessage> {
 public:
  GetHelmetRushInfoCommand(int eventId, bool sendParticipantList, Reply onReply, Callback<> onFail)
      : HelmetRushCommand(eventId, std::move(onReply), std::move(onFail)) {
    _request.set_sendparticipantlist(sendParticipantList);
  }
};

// The player has seen the event, and will take part.
class JoinHelmetRushCommand final
    : public HelmetRushCommand<pb::JOIN_HELMET_RUSH_MSG, pb::JoinHelmetRushMessage, pb::JoinHelmetRushResponseMessage> {
 public:
  JoinHelmetRushCommand(int eventId, bool isMarathonActive, Reply onReply, Callback<> onFail)
      : HelmetRushCommand(eventId, std::move(onReply), std::move(onFail)) {
    _request.set_ismarathonactive(isMarathonActive);
  }
};

// What he has won and claimed. The first helmets bring him into a group.
class SetHelmetRushStateCommand final
    : public HelmetRushCommand<pb::SET_HELMET_RUSH_STATE_MSG, pb::SetHelmetRushStateMessage,
                               pb::SetHelmetRushStateResponseMessage> {
 public:
  // The message says all but the sync id.
  SetHelmetRushStateCommand(const pb::SetHelmetRushStateMessage& state, Reply onReply, Callback<> onFail)
      : HelmetRushCommand(int(state.eventid()), std::move(onReply), std::move(onFail)) {
    _request = state;
  }
};
}  // namespace game
