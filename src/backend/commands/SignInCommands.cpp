#include "backend/commands/SignInCommands.h"

namespace game {
SignInWithAppleCommand::SignInWithAppleCommand(const std::string& appleUserId, const std::string& token,
                                               Success onSuccess, Callback<> onFail)
    : SignInCommand(std::move(onFail)), _onSuccess(std::move(onSuccess)) {
  _request.set_appleuserid(appleUserId);
  _request.set_token(token);
}

SignInWithFacebookCommand::SignInWithFacebookCommand(const std::string& token, Success onSuccess, Callback<> onFail)
    : SignInCommand(std::move(onFail)), _onSuccess(std::move(onSuccess)) {
  _request.set_token(token);
}

SignInWithGoogleCommand::SignInWithGoogleCommand(const std::string& userId, const std::string& idToken,
                                                 Success onSuccess, Callback<> onFail)
    : SignInCommand(std::move(onFail)), _onSuccess(std::move(onSuccess)) {
  _request.set_userid(userId);
  _request.set_idtoken(idToken);
}
}  // namespace game
