#pragma once
#include "backend/CommandOf.h"

namespace game {
// A command whose sender wants nothing but the answer, or to know that there is none:
//   using JoinTeamCommand = QuestionCommand<pb::JOIN_TEAM_INFO_MSG, pb::JoinTeamMessage, pb::JoinTeamResponseMessage>;
//   Send(std::make_shared<JoinTeamCommand>(request, {this, [this](const auto* answer) { ... }}));  // null without one
template <pb::MessageTypes Type, class Request, class Answer>
class QuestionCommand final : public CommandOf<Type, Request, Answer> {
  using Base = CommandOf<Type, Request, Answer>;

 public:
  QuestionCommand(Request request, Callback<const Answer*> onEnd, CommandRules rules = {})
      : Base(rules), _onEnd(std::move(onEnd)) {
    this->_request = std::move(request);
  }

 private:
  void OnReply(const Answer& answer) override { _onEnd(&answer); }
  void OnFailure(ReplyReason) override { _onEnd(nullptr); }

  const Callback<const Answer*> _onEnd;
};
}  // namespace game
