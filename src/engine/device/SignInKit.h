#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// Signs in with an account of the phone's maker or of a social network, through their own kits. The desktop form asks
// who it is.
class SignInKit : public Single<SignInKit>, public Life {
 public:
  // The game server learns from the token who it is, and trusts no id beside it.
  struct Proof {
    std::string UserId, Token;
  };
  using Ended = Callback<const std::optional<Proof>&>;  // none: it was cancelled

  // `provider` is a name to read: "Facebook".
  void SignIn(const std::string& provider, Ended onEnded);
  // The next sign-in asks again who it is.
  void SignOut(const std::string& provider) { _signedOut.push_back(provider); }
  const std::vector<std::string>& SignedOut() const { return _signedOut; }

  // The social network may use what it learns of the player for nothing but signing in.
  void LimitDataUse(bool isLimited) { _limitsDataUse = isLimited; }
  bool LimitsDataUse() const { return _limitsDataUse; }

 private:
  std::vector<std::string> _signedOut;
  bool _limitsDataUse = false;
};
}  // namespace engine
