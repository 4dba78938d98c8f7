#pragma once
#include <vector>

#include "backend/CommandOf.h"
#include "player/ServerClaim.h"

namespace game {
// Whether the server may have done what a command asks for, although it has failed. One that has never left the phone
// has changed nothing, and nor has one in place of which the server wants to know first what the player has.
inline bool MayHaveArrived(const Command& command, ReplyReason reason) {
  return command.Id != 0 && reason != ReplyReason::FullSyncRequired && reason != ReplyReason::HttpConnectionTimeout;
}

// Base of an event's commands whose answers somebody waits for. `SyncIdOf` knows that of the last answer about an
// event, which goes along where the request has a place for it.
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage, int (*SyncIdOf)(int64_t eventId)>
class EventQuestion : public CommandOf<Type, RequestMessage, AnswerMessage> {
 public:
  using Reply = Callback<const AnswerMessage&>;
  // `claims`: the prizes that it asks for. Where it fails, they hear so first.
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
