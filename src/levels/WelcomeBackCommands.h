#pragma once
#include <WelcomeBack/consumeWelcomeBackMessage.pb.h>
#include <WelcomeBack/consumeWelcomeBackResponseMessage.pb.h>
#include <WelcomeBack/getWelcomeBackInfoResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// An absence after which the player has not been welcomed back yet.
struct Absence {
  int64_t Seconds, LeavePingTime, ComebackPingTime;
};
class GetWelcomeBackInfoCommand final
    : public CommandOf<pb::GET_WELCOME_BACK_INFO_MSG, NoBody, pb::GetWelcomeBackInfoResponseMessage> {
 public:
  // `onAnswer` gets an absence of 0 seconds if there is none to welcome the player back from.
  GetWelcomeBackInfoCommand(Callback<Absence> onAnswer, Callback<> onFailure)
      : _onAnswer(std::move(onAnswer)), _onFailure(std::move(onFailure)) {}

 private:
  void OnReply(const Answer& answer) override {
    _onAnswer(answer.status() == 0 ? Absence{answer.duration(), answer.leavetime(), answer.comebacktime()} : Absence{});
  }
  void OnFailure(ReplyReason) override { _onFailure(); }

  const Callback<Absence> _onAnswer;
  const Callback<> _onFailure;
};

// Tells the server that the player is welcomed back now, so that it happens only once for this absence.
class ConsumeWelcomeBackCommand final : public CommandOf<pb::CONSUME_WELCOME_BACK_MSG, pb::ConsumeWelcomeBackMessage,
                                                         pb::ConsumeWelcomeBackResponseMessage> {
 public:
  // `onRefusal`: another phone was quicker, or the request never left this one.
  ConsumeWelcomeBackCommand(int64_t duration, Callback<> onSuccess, Callback<> onRefusal)
      : _onSuccess(std::move(onSuccess)), _onRefusal(std::move(onRefusal)) {
    _request.set_duration(duration);
  }

 private:
  void OnReply(const Answer& answer) override { answer.status() == 0 ? _onSuccess() : _onRefusal(); }
  void OnFailure(ReplyReason reason) override {
    if (reason == ReplyReason::NoConnection) _onRefusal();
  }

  const Callback<> _onSuccess, _onRefusal;
};
}  // namespace game
