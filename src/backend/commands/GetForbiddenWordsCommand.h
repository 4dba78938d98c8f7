#pragma once
#include <getForbiddenWordsResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// The words that nobody may write in chats and names.
class GetForbiddenWordsCommand final
    : public CommandOf<pb::GET_FORBIDDEN_WORDS_MSG, NoBody, pb::GetForbiddenWordsResponseMessage> {
 public:
  using Words = google::protobuf::RepeatedPtrField<std::string>;
  // Three lists: words that make a text unacceptable, words that also ban their writer from the chat, and words that
  // ban his device.
  using Success = Callback<const Words&, const Words&, const Words&>;

  explicit GetForbiddenWordsCommand(Success onSuccess, Callback<> onFail = {})
      : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {}

 private:
  void OnReply(const Answer& answer) override {
    _onSuccess(answer.softforbiddenwords(), answer.hardforbiddenwords(), answer.devicebanforbiddenwords());
  }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Success _onSuccess;
  const Callback<> _onFail;
};
}  // namespace game
