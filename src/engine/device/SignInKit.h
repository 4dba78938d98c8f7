#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// Signs in with an account of the phone's maker or of a social network.
class SignInKit : public Single<SignInKit> {
 public:
  virtual ~SignInKit() = default;

  // What the game may ask for beside the proof.
  enum class AuthorizationScope {
    FullName,
    Email,
    GamingProfile,  // these two are the social network's: "gaming_profile" and "gaming_user_picture"
    GamingUserPicture
  };
  // Whether the provider takes the player for a person.
  enum class UserDetectionStatus { LikelyReal, Unknown, Unsupported };
  // The game server finds out from the token who the player is, and does not trust `UserId`.
  struct Proof {
    std::string UserId, Token;
    std::string Email{}, DisplayName{};  // empty unless they were asked for
    UserDetectionStatus DetectionStatus = UserDetectionStatus::Unsupported;
  };
  using Ended = Callback<const std::optional<Proof>&>;  // no proof: nobody has signed in

  // `provider` is a name to read: "Facebook".
  virtual void SignIn(const std::string& provider, Ended onEnded,
                      const std::vector<AuthorizationScope>& scopes = {}) = 0;
  // The next sign-in asks again for the account.
  virtual void SignOut(const std::string& provider) = 0;

  // Asks Apple whether the player still lets the game use his account there. Only an iPhone answers: with the state, or
  // with an error text if Apple could not be asked.
  enum class UserCredentialState { Revoked, Authorized, NotFound };
  using GetCredentialCallback = Callback<UserCredentialState, const std::string&>;
  virtual void GetCredentialState(const std::string& /*userId*/, GetCredentialCallback /*onAnswered*/) {}
  // The listener hears when the player takes that right back while the game runs. There is only one.
  void AddAppleSignInAccessRevokeListener(Callback<> onRevoked) { _onAccessRevoked = std::move(onRevoked); }
  void RemoveAppleSignInAccessRevokeListener() { _onAccessRevoked = {}; }
  // Called by an iPhone.
  void NativeCallAppleIdAccessRevoked() { _onAccessRevoked(); }

  // Tells the social network's library that the game has started, and whether it may recognise the player in ads.
  struct Activation {
    bool IsAdvertiserTrackingEnabled = false, IsAdvertiserIDCollectionEnabled = false;
  };
  virtual void ActivateApp(const Activation& activation) = 0;
  // If limited, the social network may use the player's data for nothing but signing in.
  virtual void LimitDataUse(bool isLimited) = 0;

 private:
  Callback<> _onAccessRevoked;
};
}  // namespace engine
