#pragma once
#include <WelcomeBack/consumeWelcomeBackMessage.pb.h>
#include <WelcomeBack/consumeWelcomeBackResponseMessage.pb.h>
#include <WelcomeBack/getWelcomeBackInfoResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// How long the player has been away, as far as nobody has welcomed him back yet.
class GetWelcomeBackInfoCommand final
    : public CommandOf<pb::GET_WELCOME_BACK_INFO_MSG, NoBody, pb::GetWelcomeBackInfoResponseMessage> {
 public:
  // Gets the seconds; 0 where somebody has.
  explicit GetWelcomeBackInfoCommand(Callback<int64_t> onAnswer) : _onAnswer(std::move(onAnswer)) {}

 private:
  void OnReply(const Answer& answer) override { _onAnswer(answer.status() == 0 ? answer.duration() : 0); }
  void OnFailure(ReplyReason) override {}

  const Callback<int64_t> _onAnswer;
};

// The player is welcomed back now, and never again for this absence.
class ConsumeWelcomeBackCommand final : public CommandOf<pb::CONSUME_WELCOME_BACK_MSG, pb::ConsumeWelcomeBackMessage,
                                                         pb::ConsumeWelcomeBackResponseMessage> {
 public:
  ConsumeWelcomeBackCommand(int64_t duration, Callback<> onSuccess) : _onSuccess(std::move(onSuccess)) {
    _request.set_duration(duration);
  }

 private:
  void OnReply(const Answer& answer) override {
    if (answer.status() == 0) _onSuccess();
  }
  void OnFailure(ReplyReason) override {}

  const Callback<> _onSuccess;
};
}  // namespace game
