#pragma once
#include "engine/device/SignInKit.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "player/SocialAccountType.h"
#include "social/account/AccountDialogs.h"
#include "social/account/SocialAnalytics.h"

namespace card::protobuf::messages {
class UserMetaData;
}

namespace engine {
class Texture;
}

namespace game {
namespace pb = card::protobuf::messages;

// Signs the player in to an account, and out of it. The provider tells who he is, and the game server which player that
// is in the game. Then the game restarts as that player (PlayerChange), and the home screen shows the result.
class UserLoginService final : public Service<UserLoginService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // The providers that this build and this phone support.
  static std::vector<SocialAccountType> Providers();

  // `onEnded` is called once, before the result is shown or the game restarts.
  void SignIn(SocialAccountType account, const Callback<>& onEnded);
  void SignOut(const Callback<>& onEnded);

  // Called at the start, before any player's data is open. Carries out the change of players that is stored, if any.
  void CarryOutChange();
  // A player who has just signed in, and has never played on this device, sees the home screen only with his progress.
  // If the server does not send it, the game goes back to the player before him.
  void TryRequestProgress();  // must come before other requests, which the server would refuse
  Routine WaitForProgress();
  bool IsWaitingForProgress() const { return _isWaitingForProgress; }
  // The server no longer knows the player, although he had an account.
  void AskToSignInAgain();

  // The player's own picture at Facebook; null if it cannot be loaded.
  void RequestUserPicture(Callback<std::shared_ptr<engine::Texture>> onEnded);

  void TryRegisterLoginResultTask();
  // The player has closed the dialog that shows the result.
  void ConsumeLastLoginAction() { _result.reset(); }

 private:
  // What the home screen shows after a sign-in or sign-out.
  struct Result {
    std::string Template;
    SocialAccountType Account = SocialAccountType::None;  // with which he wanted to sign in
    AccountDialog::Attempt TryAgain = {};                 // after a failure
  };
  Result FailureOf(SocialAccountType account);
  struct Provider;
  static const Provider& ProviderOf(SocialAccountType account);

  bool TryBegin(SocialAccountType account, const Callback<>& onEnded);
  Routine SignInStepwise(SocialAccountType account, Callback<> onEnded);
  void OnSignedIn(SocialAccountType account, const SignInKit::Proof& proof, int consent, const pb::UserMetaData& user);
  void Fail(SocialAccountType account, const Callback<>& onEnded, const char* reason);
  Routine SendAndSignOut(Callback<> onEnded);
  Routine TellProgress();
  void BeginAnew(const Callback<>& onEnded);
  void ShowResult(const Result& result);

  enum class Answer { Awaited, None, Taken };
  Answer _answer = Answer::None;
  bool _signOperationInProgress = false, _isWaitingForProgress = false;
  std::optional<Result> _result;
  SocialAnalytics _analytics;
  LockHold _inputHold;
};
}  // namespace game
