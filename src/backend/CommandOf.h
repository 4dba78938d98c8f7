#pragma once
#include "backend/Command.h"

namespace game {
// Stands for a request without content, and for an answer without content.
struct NoBody {};

// Base of a feature's commands: a request that its constructor fills, an answer that it acts on.
//   class GetTeamCommand final : public CommandOf<pb::GET_TEAM_MSG, pb::GetTeamMessage, pb::GetTeamResponseMessage> {
//    public:
//     GetTeamCommand(int64_t teamId, Callback<const pb::TeamData&> onSuccess, Callback<> onFail);
//    private:
//     void OnReply(const Answer& answer) override { _onSuccess(answer.team()); }
//     void OnFailure(ReplyReason) override { _onFail(); }
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage, class Base = Command>
class CommandOf : public Base {
 public:
  using Request = RequestMessage;
  using Answer = AnswerMessage;

  pb::MessageTypes MessageType() const final { return Type; }
  pb::MessageTypes ReplyType() const final { return pb::MessageTypes(Type + 1); }

  // Called by BackendCommandHandler.
  [[nodiscard]] bool PopulateReply(const std::string& payload) final {
    if constexpr (std::same_as<Answer, NoBody>) {
      return true;
    } else {
      auto answer = ParseMessage<Answer>(payload);
      if (!answer || !IsWhole(*answer)) return false;
      _answer = std::move(*answer);
      return true;
    }
  }

 protected:
  using Base::Base;  // takes CommandRules

  virtual void OnReply(const Answer& answer) = 0;
  // Whether the answer holds the records without which it cannot be used; otherwise the command fails.
  virtual bool IsWhole(const Answer&) const { return true; }
  // Fills the fields that must be up to date at the moment of sending, such as sync ids. It works on a copy of the
  // request, because a command may be sent more than once.
  virtual void FillLate(Request&) const {}

  Request _request;

 private:
  std::string CreateBackendMessage() final {
    if constexpr (std::same_as<Request, NoBody>) {
      return {};
    } else {
      Request request = _request;
      FillLate(request);
      return request.SerializeAsString();
    }
  }
  void PerformSuccessOperation() final { OnReply(_answer); }

  Answer _answer;
};
}  // namespace game
