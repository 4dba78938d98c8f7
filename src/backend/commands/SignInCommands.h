#pragma once
#include <signInWithAppleMessage.pb.h>
#include <signInWithAppleResponseMessage.pb.h>
#include <signInWithFacebookMessage.pb.h>
#include <signInWithFacebookResponseMessage.pb.h>
#include <signInWithGoogleMessage.pb.h>
#include <signInWithGoogleResponseMessage.pb.h>

#include "backend/commands/LoginCommand.h"

// The player has signed in with an account of Apple, Facebook or Google, and the server says which player that account
// belongs to. The caller decides whether the game goes on as that player.
namespace game {
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage>
class SignInCommand : public CommandOf<Type, RequestMessage, AnswerMessage> {
 protected:
  explicit SignInCommand(Callback<> onFail) : _onFail(std::move(onFail)) {}
  virtual void OnSignedIn(const AnswerMessage& answer) = 0;

 private:
  void FillLate(RequestMessage& request) const final {
    if constexpr (requires { request.autologinid(); }) request.set_autologinid(AutoLoginId());
  }
  bool IsWhole(const AnswerMessage& answer) const final { return answer.status() != 0 || answer.user().userid() > 0; }
  void OnReply(const AnswerMessage& answer) final { answer.status() == 0 ? OnSignedIn(answer) : _onFail(); }
  void OnFailure(ReplyReason) final { _onFail(); }

  const Callback<> _onFail;
};

class SignInWithAppleCommand final
    : public SignInCommand<pb::SIGN_IN_WITH_APPLE_MSG, pb::SignInWithAppleMessage, pb::SignInWithAppleResponseMessage> {
 public:
  // 1 if the terms were accepted with this account, the id from Apple, and the player with his token.
  using Success = Callback<int, const std::string&, const pb::UserMetaData&>;
  SignInWithAppleCommand(const std::string& appleUserId, const std::string& token, Success onSuccess,
                         Callback<> onFail);

 private:
  void OnSignedIn(const Answer& answer) override {
    _onSuccess(answer.consentaccepted(), _request.appleuserid(), answer.user());
  }
  const Success _onSuccess;
};

class SignInWithFacebookCommand final
    : public SignInCommand<pb::SIGN_IN_WITH_FACEBOOK_MSG, pb::SignInWithFacebookMessage,
                           pb::SignInWithFacebookResponseMessage> {
 public:
  using Success = Callback<int, const pb::UserMetaData&>;
  SignInWithFacebookCommand(const std::string& token, Success onSuccess, Callback<> onFail);

 private:
  void OnSignedIn(const Answer& answer) override { _onSuccess(answer.consentaccepted(), answer.user()); }
  const Success _onSuccess;
};

class SignInWithGoogleCommand final : public SignInCommand<pb::SIGN_IN_WITH_GOOGLE_MSG, pb::SignInWithGoogleMessage,
                                                           pb::SignInWithGoogleResponseMessage> {
 public:
  using Success = Callback<int, const pb::UserMetaData&>;
  SignInWithGoogleCommand(const std::string& userId, const std::string& idToken, Success onSuccess, Callback<> onFail);

 private:
  void OnSignedIn(const Answer& answer) override { _onSuccess(answer.consentaccepted(), answer.user()); }
  const Success _onSuccess;
};
}  // namespace game
