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

// Takes the player to an account and back. The provider says who he is, and the game server which player that is here;
// then the game begins anew as that player (PlayerChange), and home tells how it went.
class UserLoginService final : public Service<UserLoginService, ServiceScopeType::GeneralApplicationScope> {
 public:
  // Those with a button: this build knows them, and this phone has them.
  static std::vector<SocialAccountType> Providers();

  // `onEnded` is called once, before anything else that the end brings about.
  void SignIn(SocialAccountType account, const Callback<>& onEnded);
  void SignOut(const Callback<>& onEnded);

  // At the start, before anybody's data is open.
  void CarryOutChange();
  // Somebody who has not played on this device sees home only with his progress. Without an answer the one before him
  // goes on.
  void TryRequestProgress();  // before anything else is told the server, which would refuse it
  Routine WaitForProgress();
  bool IsWaitingForProgress() const { return _isWaitingForProgress; }
  // The server has forgotten the player, who had an account.
  void AskToSignInAgain();

  // The player's own picture at Facebook; null where it cannot be had.
  void RequestUserPicture(Callback<std::shared_ptr<engine::Texture>> onEnded);

  void TryRegisterLoginResultTask();
  // The player has read how it went.
  void ConsumeLastLoginAction() { _result.reset(); }

 private:
  // What home has to say.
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
