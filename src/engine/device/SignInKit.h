#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// Signs in with an account of the phone's maker or of a social network. On a desktop, the player chooses who he is.
class SignInKit : public Single<SignInKit>, public Life {
 public:
  // The game server finds out from the token who the player is, and does not trust `UserId`.
  struct Proof {
    std::string UserId, Token;
  };
  using Ended = Callback<const std::optional<Proof>&>;  // no proof: the player has cancelled

  // `provider` is a name to read: "Facebook".
  void SignIn(const std::string& provider, Ended onEnded);
  // The next sign-in asks again for the account.
  void SignOut(const std::string& provider) { _signedOut.push_back(provider); }
  const std::vector<std::string>& SignedOut() const { return _signedOut; }

  // If limited, the social network may use the player's data for nothing but signing in.
  void LimitDataUse(bool isLimited) { _limitsDataUse = isLimited; }
  bool LimitsDataUse() const { return _limitsDataUse; }

 private:
  std::vector<std::string> _signedOut;
  bool _limitsDataUse = false;
};
}  // namespace engine
