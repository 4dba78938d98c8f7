#pragma once
#include "engine/device/SignInKit.h"
#include "foundation/scopes/Service.h"

namespace engine {
struct WebResult;
}  // namespace engine

namespace game {
// Signs in with a Google account in the system's browser, as apps without a secret do (OAuth 2.0 with PKCE, RFC 7636
// and 8252). The service outlives restarts of the game, because the browser may answer after one.
class GoogleSignIn final : public Service<GoogleSignIn, ServiceScopeType::GeneralApplicationScope> {
 public:
  GoogleSignIn();
  // Whether this build has an id at Google.
  static bool IsAvailable();

  // Only one sign-in at a time: a second one ends at once.
  void SignIn(SignInKit::Ended onEnded);

 private:
  void OnLink(const std::string& link);
  void OnPaused(bool sleeps);
  void OnBackPressed();
  Routine EndAfter(float seconds, const char* reason);
  void ExchangeCode(const std::string& code);
  void OnTokens(const WebResult& result);
  void OnUserInfo(const WebResult& result, const SignInKit::Proof& proof);
  void Fail(const std::string& reason);
  void End(const std::optional<SignInKit::Proof>& proof);

  SignInKit::Ended _onEnded;  // set while somebody signs in
  bool _waitsForBrowser = false;
  std::string _state, _verifier;
  Task _timeLimit;
  Subscription _opened, _paused, _backPressed;
};
}  // namespace game
