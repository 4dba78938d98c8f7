#pragma once
#include "backend/CommandOf.h"

namespace game {
// Base of an event's commands whose answers somebody waits for. `SyncIdOf` knows that of the last answer about an
// event, which goes along where the request has a place for it.
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage, int (*SyncIdOf)(int64_t eventId)>
class EventQuestion : public CommandOf<Type, RequestMessage, AnswerMessage> {
 public:
  using Reply = Callback<const AnswerMessage&>;
  EventQuestion(int eventId, Reply onReply, Callback<> onFail)
      : _onReply(std::move(onReply)), _onFail(std::move(onFail)) {
    this->_request.set_eventid(eventId);
  }

 private:
  void FillLate(RequestMessage& request) const override {
    if constexpr (requires { request.set_syncid(0); }) request.set_syncid(SyncIdOf(request.eventid()));
  }
  void OnReply(const AnswerMessage& answer) override { _onReply(answer); }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Reply _onReply;
  const Callback<> _onFail;
};
}  // namespace game
