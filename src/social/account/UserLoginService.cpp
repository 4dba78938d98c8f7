/*
 * Leads from a tap on sign in or sign out to a restart of the game as another player. SignIn gets
 * a proof from the provider, sends it to the game server and stores the coming change in
 * PlayerChange; SignOut stores its change without asking anyone. Both send the present player's
 * progress before BeginAnew restarts the game. CarryOutChange then makes the stored change and
 * prepares the result that ShowResult presents. _signOperationInProgress admits one operation at a
 * time, and _answer is the state of the one request being waited for.
 */
#include "social/account/UserLoginService.h"

#include "backend/GameBackendService.h"
#include "backend/commands/SignInCommands.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/Engine.h"
#include "engine/drawing/PictureFile.h"
#include "engine/web/WebAddress.h"
#include "engine/web/WebClient.h"
#include "foundation/app/Constants.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/PlayerChange.h"
#include "player/UserService.h"
#include "social/account/AppleSignInUtils.h"
#include "social/account/ConsentUtils.h"
#include "social/account/GoogleSignIn.h"
#include "social/account/SignInDialog.h"
#include "social/account/TellInventory.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/NoSpaceLeftUtils.h"
#include "ui/input/InputService.h"

namespace game {
using enum SocialAccountType;

namespace {
// A Google answer that comes at 180 s still has about 10 s for the code exchange and the user
// info.
constexpr float LongestVisit = 190;  // for the provider's page; GoogleSignIn has a shorter limit of its own
constexpr float LongestGoodbye = 13, LongestWaitForProgress = 15;

struct FacebookSettings : Record {
  std::string AppId;         // without it nobody can sign in
  std::string GraphAddress;  // where people's pictures are
  FIELDS(Record, AppId, GraphAddress)
};

// The player cannot change during a level.
bool IsPlaying() {
  const auto& scopes = ScopeManager::Instance();
  return scopes.IsScopeActive(ServiceScopeType::GameplayScope) ||
         scopes.IsScopeActive(ServiceScopeType::RescueGameplayScope);
}

using Signed = Callback<int, const pb::UserMetaData&>;

bool HasFacebook() {
  return !Settings::Section<FacebookSettings>("FacebookSignIn").AppId.empty();
}
void ProveToFacebook(SignInKit::Ended onEnded) {
  using enum SignInKit::AuthorizationScope;
  SignInKit::Instance().SignIn("Facebook", std::move(onEnded), {GamingProfile, GamingUserPicture});
}
std::shared_ptr<Command> MakeFacebookCommand(const SignInKit::Proof& proof, Signed onSuccess, Callback<> onFail) {
  return std::make_shared<SignInWithFacebookCommand>(proof.Token, std::move(onSuccess), std::move(onFail));
}
// Keeps the token as well, unlike the other two, because RequestUserPicture needs it.
bool KeepFacebook(const pb::UserMetaData& user, const SignInKit::Proof& proof) {
  return DatabaseHelperService::Instance().UpdateUserPropertiesDaoForFacebook(user.userid(), user.token(), proof.UserId,
                                                                              proof.Token);
}

void ProveToApple(SignInKit::Ended onEnded) {
  SignInKit::Instance().SignIn("Apple", std::move(onEnded));
}
std::shared_ptr<Command> MakeAppleCommand(const SignInKit::Proof& proof, Signed onSuccess, Callback<> onFail) {
  // Apple's answer carries one text more than the others. It is dropped here, so that all
  // providers end in the same kind of callback.
  const auto signedIn = [onSuccess](int consent, const std::string&, const auto& user) { onSuccess(consent, user); };
  return std::make_shared<SignInWithAppleCommand>(
      proof.UserId, proof.Token, SignInWithAppleCommand::Success{&UserLoginService::Instance(), signedIn},
      std::move(onFail));
}
bool KeepApple(const pb::UserMetaData& user, const SignInKit::Proof& proof) {
  const bool isKept =
      DatabaseHelperService::Instance().UpdateUserPropertiesDaoForApple(user.userid(), user.token(), proof.UserId);
  // Set only when the account is stored, because the flag decides whether
  // CheckSignInWithAppleState asks about this player at a start.
  if (isKept) AppleSignInUtils::SetAppleSignInFlag(true);
  return isKept;
}

void ProveToGoogle(SignInKit::Ended onEnded) {
  GoogleSignIn::Instance().SignIn(std::move(onEnded));
}
std::shared_ptr<Command> MakeGoogleCommand(const SignInKit::Proof& proof, Signed onSuccess, Callback<> onFail) {
  return std::make_shared<SignInWithGoogleCommand>(proof.UserId, proof.Token, std::move(onSuccess), std::move(onFail));
}
bool KeepGoogle(const pb::UserMetaData& user, const SignInKit::Proof& proof) {
  return DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(user.userid(), user.token(), proof.UserId);
}
}  // namespace

// What differs between the providers.
struct UserLoginService::Provider {
  SocialAccountType Account;
  bool (*IsAvailable)();
  void (*Prove)(SignInKit::Ended onEnded);
  std::shared_ptr<Command> (*MakeCommand)(const SignInKit::Proof& proof, Signed onSuccess, Callback<> onFail);
  // False if the account could not be stored. OnSignedIn then prepares no change of player.
  bool (*Keep)(const pb::UserMetaData& user, const SignInKit::Proof& proof);
};

const UserLoginService::Provider& UserLoginService::ProviderOf(SocialAccountType account) {
  // None has no entry here and must not be asked for, as the result of the search is used
  // unchecked.
  static constexpr Provider all[] = {
      {Facebook, &HasFacebook, &ProveToFacebook, &MakeFacebookCommand, &KeepFacebook},
      {Apple, &AppleSignInUtils::IsAppleSignInAvailable, &ProveToApple, &MakeAppleCommand, &KeepApple},
      {Google, &GoogleSignIn::IsAvailable, &ProveToGoogle, &MakeGoogleCommand, &KeepGoogle}};
  return *std::ranges::find(all, account, &Provider::Account);
}
std::vector<SocialAccountType> UserLoginService::Providers() {
  // This is also the order in which SignInDialog places its buttons.
  std::vector<SocialAccountType> providers{Apple, Google, Facebook};
  std::erase_if(providers, [](SocialAccountType account) { return !ProviderOf(account).IsAvailable(); });
  return providers;
}

// A player whom the server does not know yet cannot sign in, because he could not come back.
bool UserLoginService::TryBegin(SocialAccountType account, const Callback<>& onEnded) {
  // A second tap ends quietly, without a dialog, because the running operation will show its own
  // result.
  if (_signOperationInProgress) {
    onEnded();
    return false;
  }
  if (!GameBackendService::IsThereServer() || UserService::Instance().UserId() == 0) {
    onEnded();
    DialogService::Instance().OpenDialog<LoginResultDialog>("Dialogs/Login/NoConnectionDialog");
    return false;
  }
  _signOperationInProgress = true;
  // Must come before anything changes, since it remembers the accounts of the present player.
  _analytics.Begin(account);
  return true;
}

void UserLoginService::SignIn(SocialAccountType account, const Callback<>& onEnded) {
  if (!TryBegin(account, onEnded)) return;
  LogManager::LogInfo(LogTag::User, "{} sign in started.", SocialAnalytics::NameOf(account));
  ScopeManager::Instance().CreateTask(ServiceScopeType::GeneralApplicationScope, SignInStepwise(account, onEnded));
}
Routine UserLoginService::SignInStepwise(SocialAccountType account, Callback<> onEnded) {
  struct Visit {
    bool IsOver = false;
    std::optional<SignInKit::Proof> Proof{};
  };
  const auto visit = std::make_shared<Visit>();  // the provider may answer after this routine has ended
  ProviderOf(account).Prove({this, [visit](const std::optional<SignInKit::Proof>& proof) { *visit = {true, proof}; }});
  const double end = Clock::Instance().RealTime() + LongestVisit;
  while (!visit->IsOver && Clock::Instance().RealTime() < end) co_await NextFrame();
  // There is no proof in either case; IsOver tells a refusal from a provider that has not answered
  // within 190 s.
  if (!visit->Proof) {
    Fail(account, onEnded, visit->IsOver ? "nobody has signed in" : "the provider did not answer in time");
    co_return;
  }

  // Two attempts: when the player comes back from the browser, the server may know a newer state of his game, and then
  // all commands that were on their way are dropped.
  for (int attempt = 0; attempt < 2 && !IsPlaying(); ++attempt) {
    // Set before Send, or an answer that comes at once would be overwritten and the wait below
    // would not end.
    _answer = Answer::Awaited;
    const auto onSuccess = [this, account, visit](int consent, const pb::UserMetaData& user) {
      // A level may have begun while the command was on its way. The answer is then not used, and
      // the loop ends because IsPlaying is true.
      _answer = IsPlaying() ? Answer::None : Answer::Taken;
      if (_answer == Answer::Taken) OnSignedIn(account, *visit->Proof, consent, user);
    };
    GameBackendService::Instance().Send(
        ProviderOf(account).MakeCommand(*visit->Proof, {this, onSuccess}, {this, [this] { _answer = Answer::None; }}));
    while (_answer == Answer::Awaited) co_await NextFrame();
    if (_answer == Answer::Taken) {
      // The change is only stored so far, so this still sends the progress of the old player.
      co_await TellProgress();
      co_return BeginAnew(onEnded);
    }
    co_await NextFrame();
  }
  Fail(account, onEnded, IsPlaying() ? "a level has begun" : "the game server has not accepted it");
}
void UserLoginService::OnSignedIn(SocialAccountType account, const SignInKit::Proof& proof, int consent,
                                  const pb::UserMetaData& user) {
  LogManager::LogInfo(LogTag::User, "Sign in with {} success", SocialAnalytics::NameOf(account));
  // If Keep fails, no change is stored here, and BeginAnew tells the player about the lack of
  // space instead of restarting.
  if (ProviderOf(account).Keep(user, proof)) PlayerChange::SignIn(user.userid(), account);
  // With any value but 1 the stored acceptance is deleted, so the consent popup comes again for
  // the new account. If the change is not stored, the present player stays and keeps his
  // acceptance.
  if (consent != 1 && PlayerChange::IsStored()) ConsentUtils::ClearConsentData();
}
void UserLoginService::Fail(SocialAccountType account, const Callback<>& onEnded, const char* reason) {
  // Released before the callback, so that it may begin another operation. The dialog below offers
  // one too.
  _signOperationInProgress = false;
  onEnded();
  const std::string name = SocialAnalytics::NameOf(account);
  LogManager::LogWarning(LogTag::User, "Sign in with {} failed! Error: {}", name, reason);
  if (!IsPlaying()) ShowResult(FailureOf(account));
}

void UserLoginService::SignOut(const Callback<>& onEnded) {
  if (!TryBegin(None, onEnded)) return;
  LogManager::LogInfo(LogTag::User, "Sign out started.");
  auto& kit = SignInKit::Instance();
  // Asked now, while the accounts still belong to the present player; PlayerChange::SignOut comes
  // later, in SendAndSignOut.
  if (UserService::IsLoggedInTo(Facebook)) kit.SignOut("Facebook");
  if (UserService::IsLoggedInTo(Apple)) kit.RemoveAppleSignInAccessRevokeListener();
  ScopeManager::Instance().CreateTask(ServiceScopeType::GeneralApplicationScope, SendAndSignOut(onEnded));
}
Routine UserLoginService::SendAndSignOut(Callback<> onEnded) {
  co_await TellProgress();
  PlayerChange::SignOut();
  BeginAnew(onEnded);
}
// Sends the present player's progress before another one takes his place, because he may play on elsewhere. What the
// server does not receive in time stays in his file until he returns.
Routine UserLoginService::TellProgress() {
  _answer = Answer::Awaited;
  // Success and failure are treated alike, since only the end of the wait matters here.
  const Callback<> told{this, [this] { _answer = Answer::None; }};
  // Taken before the ping that TellInventory may wait for. A ping of 5 s leaves 8 s for the
  // answer, and one of 13 s leaves none.
  const double end = Clock::Instance().RealTime() + LongestGoodbye;
  co_await TellInventory(told, told);
  while (_answer == Answer::Awaited && Clock::Instance().RealTime() < end) co_await NextFrame();
}
void UserLoginService::BeginAnew(const Callback<>& onEnded) {
  const bool isStored = PlayerChange::IsStored();
  // Held, because the restart would end whatever the player begins now.
  if (auto* input = Scenes::Instance().ActiveInput(); input && isStored) _inputHold = input->HoldInput();
  _signOperationInProgress = false;
  onEnded();
  // Without a stored change a restart would bring back the same player, so the game goes on and
  // the popup gives the reason.
  isStored ? ScopeManager::Instance().WaitAndRestart() : NoSpaceLeftUtils::ShowPopup();
}

void UserLoginService::CarryOutChange() {
  const auto change = PlayerChange::CarryOut();
  // With no change to make, _result keeps what it has, such as the dialog from AskToSignInAgain.
  if (!change) return;
  switch (change->Why) {
    case PlayerChange::Reason::SignIn:
      _result = {"Dialogs/Login/LoginSuccessDialog_" + SocialAnalytics::NameOf(change->Account), change->Account};
      break;
    case PlayerChange::Reason::SignOut:
      _result = {"Dialogs/Login/LogoutSuccessDialog"};
      break;
    case PlayerChange::Reason::NoProgress:
      // Shown like a failed sign-in, so the player can try again from the dialog.
      _result = FailureOf(change->Account);
      break;
    case PlayerChange::Reason::Deleted:
      _result = {"Dialogs/AccountDeletion/AccountDeletedDialog"};
      break;
  }
}
UserLoginService::Result UserLoginService::FailureOf(SocialAccountType account) {
  // The third value, TryAgain, also marks the result as a failure: ShowResult reports success to
  // analytics when it is empty.
  return {"Dialogs/Login/LoginFailDialog_" + SocialAnalytics::NameOf(account), account,
          [account](const Callback<>& onEnded) { Instance().SignIn(account, onEnded); }};
}
void UserLoginService::AskToSignInAgain() {
  // The account is None, so ShowResult does not report a failed sign-in although there is a
  // TryAgain.
  _result = {"Dialogs/Login/SignInAgainDialog", None, [](const Callback<>& onEnded) {
    onEnded();
    SignInDialog::Open();
  }};
}

static bool IsProgressAwaited() {
  return UserPropertiesDao::Instance().HasKey(DatabaseHelperService::ProgressAwaited);
}
void UserLoginService::TryRequestProgress() {
  // Has to run before WaitForProgress, which returns at once unless this flag is set.
  _isWaitingForProgress = IsProgressAwaited();
  if (_isWaitingForProgress) GameBackendService::Instance().RequestFullSync();
}
Routine UserLoginService::WaitForProgress() {
  if (!_isWaitingForProgress) co_return;
  const int64_t userId = UserService::Instance().UserId();
  const double end = Clock::Instance().RealTime() + LongestWaitForProgress;
  // The id was noted at the start of the wait. If the current user is another one by now, this
  // player was refused.
  const auto isRefused = [userId] { return GeneralDao::Instance().CurrentUserId() != userId; };
  while (IsProgressAwaited() && !isRefused() && GameBackendService::IsThereServer() &&
         Clock::Instance().RealTime() < end)
    co_await NextFrame();
  _isWaitingForProgress = false;
  // The start goes on if the progress has come for this player, or if there is no way back to the
  // former one. Otherwise GoBack has prepared the return, and all scopes are reset.
  if ((!IsProgressAwaited() && !isRefused()) || !PlayerChange::GoBack()) co_return;
  LogManager::LogWarning(LogTag::User, "The progress of player {} has not come.", userId);
  // Posted, because this routine is part of the start that the reset ends.
  Engine::Instance().PostToMain([] { ScopeManager::Instance().ResetAllScopes(); });
  // Never ends by itself, so that the start does not go on with a player whose progress is
  // missing. The posted reset ends it.
  co_await Until([] { return false; });
}

void UserLoginService::RequestUserPicture(Callback<std::shared_ptr<engine::Texture>> onEnded) {
  auto& player = UserPropertiesDao::Instance();
  // The callback gets null for a player without Facebook, and also when the request below fails.
  if (player.FacebookId().empty()) return onEnded(nullptr);
  WebRequest request;
  request.Url = Settings::Section<FacebookSettings>("FacebookSignIn").GraphAddress + "/v18.0/" +
                EscapeUri(player.FacebookId()) + "/picture?" +
                WriteUriFields({{"access_token", player.FacebookToken()}});
  // Facebook answers this address with a redirect to the picture itself.
  request.FollowsRedirects = true;
  WebClient::Instance().Send(std::move(request), {this, [onEnded](const WebResult& result) {
    onEnded(result.IsGood() ? engine::DecodePicture(result.Body) : nullptr);
  }});
}

// The result is kept until the player has closed its dialog.
void UserLoginService::TryRegisterLoginResultTask() {
  if (!_result) return;
  DialogFlowTask::Register(MainSceneFlowTaskOrder::LoginResult, [] {
    auto& login = Instance();
    // Asked again, because the result may be gone by the time the task gets its turn.
    if (login._result) login.ShowResult(*login._result);
  });
}
void UserLoginService::ShowResult(const Result& result) {
  auto& dialogs = DialogService::Instance();
  // Closes what is open, the sign-in dialog included, so that the result stands alone.
  dialogs.CloseAllDialogsSilent();
  dialogs.OpenDialog<LoginResultDialog>(result.Template, result.TryAgain);
  // Results without an account also include a deleted account and the request to sign in again.
  // TrySendSignOut sends nothing for them unless a Begin is still open.
  if (result.Account == None) return _analytics.TrySendSignOut();
  _analytics.TrySendSignIn(result.Account, !result.TryAgain);
}
}  // namespace game
