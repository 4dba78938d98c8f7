#pragma once
#include <vector>

#include "backend/CommandOf.h"
#include "player/ServerClaim.h"

namespace game {
// Whether the server may have carried out a command that has failed. It has not if the command never left the phone, or
// if the server first wants a full sync.
inline bool MayHaveArrived(const Command& command, ReplyReason reason) {
  return command.Id != 0 && reason != ReplyReason::FullSyncRequired && reason != ReplyReason::HttpConnectionTimeout;
}

// Base of an event's commands whose caller waits for the answer. `SyncIdOf` gives the sync id of the last answer about
// an event, which is sent along if the request has a field for it.
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage, int (*SyncIdOf)(int64_t eventId)>
class EventQuestion : public CommandOf<Type, RequestMessage, AnswerMessage> {
 public:
  using Reply = Callback<const AnswerMessage&>;
  // `claims`: the prizes that the command asks for. If it fails, they hear of it before `onFail` is called.
  EventQuestion(int eventId, Reply onReply, Callback<> onFail, std::vector<ServerClaim> claims = {})
      : _onReply(std::move(onReply)), _onFail(std::move(onFail)), _claims(std::move(claims)) {
    this->_request.set_eventid(eventId);
  }

 private:
  void FillLate(RequestMessage& request) const override {
    if constexpr (requires { request.set_syncid(0); }) request.set_syncid(SyncIdOf(request.eventid()));
  }
  void OnReply(const AnswerMessage& answer) override { _onReply(answer); }
  void OnFailure(ReplyReason reason) override {
    for (const ServerClaim& claim : _claims) claim.OnEnded(MayHaveArrived(*this, reason));
    _onFail();
  }

  const Reply _onReply;
  const Callback<> _onFail;
  const std::vector<ServerClaim> _claims;
};
}  // namespace game
