/*
 * Decides whether the player is old enough, from the stored state, the server's lower bound and
 * the phone's answer. ProcessAgeApiVerification keeps the caller's callback and starts the step
 * that is due. A server bound below 18 sets ShouldVerifyAgeWithApi, which lets the phone be asked,
 * and OnAgeDataReceived then verifies, restricts or leaves the age unknown. The state, that flag
 * and the retry block live in UserPropertiesDao, while the callback waits here until Complete uses
 * it up. Initialize has to run first, since a check that is still undecided waits for a ping.
 */
#include "social/legal/AgeVerificationService.h"

#include "analytics/GameAnalytics.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/device/Device.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/UserService.h"
#include "social/account/AccountDeletionService.h"
#include "social/legal/AgeRestrictionDialog.h"
#include "social/legal/LegalCommands.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
constexpr int MinAllowedAge = 18;
constexpr int64_t RetryBlockSeconds = 2'592'000;  // 30 days
constexpr bool IsIos = Constants::CurrentPlatform == "ios";

// In milliseconds. The end of the retry block is kept in seconds, hence the divisions by 1000.
int64_t Now() {
  return TimeUtils::CurrentUtcTimeInMilliseconds();
}
}  // namespace

AgeVerificationState AgeVerificationService::VerificationState() {
  return AgeVerificationState(UserPropertiesDao::Instance().VerificationState());
}
// False also while the retry block lasts, not only when the config forbids the check. A block set
// at second 1,000,000 ends at 3,592,000.
bool AgeVerificationService::IsApiVerificationEnabled() {
  return KeyPrefsUtils::IsAgeVerificationEnabledByConfig() &&
         Now() / 1000 >= UserPropertiesDao::Instance().AgeVerificationSDKRetryBlockEndDate();
}
// While the server is being asked the phone is not, because the server's answer may change
// ShouldVerifyAgeWithApi.
bool AgeVerificationService::ShouldRequestNativeData() const {
  return IsApiVerificationEnabled() && !_isWaitingForBackendResponse &&
         UserPropertiesDao::Instance().ShouldVerifyAgeWithApi();
}

void AgeVerificationService::Initialize() {
  auto& news = ServerNews::Instance();
  _pinged = news.PingStored.Subscribe({this, [this](const pb::PingResponseMessage&) { OnPinged(); }}, PingOrder::Age);
  // Without a ping there may be no config to go by, so a waiting caller is released here.
  _pingFailed = news.PingFailed.Subscribe({this, [this] { Complete(AgeVerificationState::NotAsked); }});
}

void AgeVerificationService::ProcessAgeApiVerification(Callback<AgeVerificationState> onProcessed) {
  // A callback still waiting from an earlier call is dropped without being called.
  _onProcessed = std::move(onProcessed);
  // Before the config has been processed, a disabled check may only mean that the config is not
  // here yet. The callback then stays stored until OnPinged or a failed ping.
  const bool isDecided = KeyPrefsUtils::IsAgeApiRemoteConfigProcessed() || !GameBackendService::IsThereServer();
  if (!IsApiVerificationEnabled()) {
    if (isDecided) Complete(AgeVerificationState::NotAsked);  // else the first ping will tell
    return;
  }
  // Stands before the other steps, so that a stored restriction brings the dialog back whatever
  // else is due. The dialog's task then asks the phone again if that is due.
  if (VerificationState() == AgeVerificationState::Restricted) return RegisterRestriction();
  if (ShouldRequestNativeData()) return TryRequestAgeNativeData();
  if (VerificationState() == AgeVerificationState::Verified) return Complete(AgeVerificationState::Verified);
  TrySendAgeDataFetchCommand();
}
// Empties the member before the call. A second Complete thus cannot reach the same caller again,
// and a callback that starts a new check keeps the one it has just stored.
void AgeVerificationService::Complete(AgeVerificationState state) {
  std::exchange(_onProcessed, {})(state);
}

void AgeVerificationService::OnPinged() {
  if (IsApiVerificationEnabled()) return TrySendAgeDataFetchCommand();
  // With the check off, an earlier restriction must not hold the player any longer, nor may the
  // deletion it caused go on.
  WithdrawDeletion();
  Complete(AgeVerificationState::NotAsked);
}
void AgeVerificationService::TrySendAgeDataFetchCommand() {
  if (_isWaitingForBackendResponse || VerificationState() == AgeVerificationState::Verified) return;
  // Set before sending and cleared by both answers. If it stayed set, neither the server nor the
  // phone would be asked again.
  _isWaitingForBackendResponse = true;
  const auto failed = [this] {
    _isWaitingForBackendResponse = false;
    Complete(AgeVerificationState::NotAsked);
  };
  GameBackendService::Instance().Send(std::make_shared<GetAgeDataCommand>(
      Callback<int>{this, [this](int lowerBound) { OnAgeDataReceivedFromBackend(lowerBound); }},
      Callback<>{this, failed}));
}
void AgeVerificationService::OnAgeDataReceivedFromBackend(int lowerBound) {
  _isWaitingForBackendResponse = false;
  auto& player = UserPropertiesDao::Instance();
  // A bound of 16 sets the flag and leads to the phone, while 18 clears it and verifies the player
  // at once.
  player.ShouldVerifyAgeWithApi.Set(lowerBound < MinAllowedAge);
  if (lowerBound < MinAllowedAge) {
    const auto ask = [] { Instance().TryRequestAgeNativeData(); };
    const auto isDue = [] { return Instance().ShouldRequestNativeData(); };
    // The callback is not completed here but waits for the phone. The task checks again whether it
    // is due, because the phone may have been asked by the time its turn comes.
    return DialogFlowTask::Register(MainSceneFlowTaskOrder::AgeRestrictionNativeCall, ask, {.IsAvailable = isDue});
  }
  player.VerificationState.Set(int(AgeVerificationState::Verified));
  Complete(AgeVerificationState::Verified);
  WithdrawDeletion();
}

void AgeVerificationService::TryRequestAgeNativeData() {
  // Checked here once more, since the start of a check, the queued task and the restriction dialog
  // all lead to this method.
  if (!ShouldRequestNativeData()) return;
  Device::Instance().AskAge({this, [this](const std::string& text) {
    LogManager::LogInfo(LogTag::Legal, "Age Data received: {}", text);
    OnAgeDataReceived(IsIos ? ReadIosAgeData(text) : ReadAndroidAgeData(text));
  }});
}
// Only an age that the phone has really reported can restrict the player.
void AgeVerificationService::OnAgeDataReceived(const AgeData& data) {
  auto& player = UserPropertiesDao::Instance();
  // Cleared for any answer, even a useless one, so the phone is not asked again until the server
  // reports a low bound once more.
  player.ShouldVerifyAgeWithApi.Set(false);
  if (data.IsRetryPointless) {
    player.AgeVerificationSDKRetryBlockEndDate.Set(Now() / 1000 + RetryBlockSeconds);
    LogManager::LogInfo(LogTag::Legal, "SDK retry block active. Date: {0}",
                        player.AgeVerificationSDKRetryBlockEndDate());
  }
  // The test for 0 keeps out NoBound: a known age with Lower -1 does not restrict but ends as
  // Unknown, just like an unknown age. 16 restricts, 18 verifies.
  if (data.IsKnown && data.Lower >= 0 && data.Lower < MinAllowedAge) return Restrict(data);

  const bool isAdult = data.IsKnown && data.Lower >= MinAllowedAge;
  const auto state = isAdult ? AgeVerificationState::Verified : AgeVerificationState::Unknown;
  AgeData judged = data;
  judged.AgeApiVerificationStatus = isAdult ? "Verified" : "Unknown";
  Complete(state);
  // The state is stored only when the server has answered, with the server's time; if sending
  // fails, the old state stays. `judged` is captured as a copy because `data` is a reference that
  // may be gone by then.
  GameBackendService::Instance().Send(std::make_shared<SetAgeDataCommand>(
      data.Lower, data.Upper, data.NativeVerificationStatus,
      IsIos ? SetAgeDataCommand::Ios : SetAgeDataCommand::Android,
      Callback<int64_t>{this, [state, judged](int64_t time) { UpdateState(state, judged, time); }}));
  WithdrawDeletion();
}

void AgeVerificationService::Restrict(const AgeData& data) {
  AgeData judged = data;
  judged.AgeApiVerificationStatus = "Restricted";
  // Stored at once with the phone's own time. It must come before RegisterRestriction, whose task
  // opens the dialog only if the stored state is Restricted.
  UpdateState(AgeVerificationState::Restricted, judged, Now());
  auto& deletion = AccountDeletionService::Instance();
  // A deletion that the player has asked for himself is left alone.
  if (deletion.HasDeletionRequestWithReason(AccountDeletionStatus::FreeWillDeletion))
    RegisterRestriction();
  else
    deletion.TrySetAndSendAccountDeletionStatus(AccountDeletionStatus::AgeAPIDeletion,
                                                {this, [this] { RegisterRestriction(); }}, {});
  Complete(AgeVerificationState::Restricted);
}
void AgeVerificationService::RegisterRestriction() {
  // Checked when the task's turn comes, so that a restriction lifted in the meantime opens no
  // dialog.
  const auto isRestricted = [] {
    return IsApiVerificationEnabled() && VerificationState() == AgeVerificationState::Restricted;
  };
  const auto open = [] {
    AgeRestrictionDialog::Open();
    Instance().TryRequestAgeNativeData();
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::AgeRestrictionDialog, open, {.IsAvailable = isRestricted});
}
// Lets the player go on: cancels the deletion that his age has caused, and closes AgeRestrictionDialog.
void AgeVerificationService::WithdrawDeletion() {
  const auto close = [] {
    if (auto* dialog = DialogService::Instance().GetOpenedTopDialog<AgeRestrictionDialog>()) dialog->Close();
  };
  auto& deletion = AccountDeletionService::Instance();
  // Without a deletion caused by age there is nothing to cancel, and the dialog closes right away.
  // Otherwise closing is left to the callback of the status change.
  if (!deletion.HasDeletionRequestWithReason(AccountDeletionStatus::AgeAPIDeletion)) return close();
  deletion.TrySetAndSendAccountDeletionStatus(AccountDeletionStatus::None, close, {});
}

void AgeVerificationService::UpdateState(AgeVerificationState state, const AgeData& data, int64_t eventTime) {
  // An unchanged state sends no event, so the analytics show changes rather than checks.
  if (state == VerificationState()) return;
  GameAnalytics::Send({.Name = "AgeVerificationApi",
                       .Text1 = UserService::Instance().UserId(),
                       .Text2 = data.AgeApiVerificationStatus,
                       .Text3 = data.NativeVerificationStatus,
                       .Data = JsonBaseWithLevelInfoData()
                                   .Add("timestamp", eventTime)
                                   .Add("lower_age", data.Lower)
                                   .Add("upper_age", data.Upper)});
  UserPropertiesDao::Instance().VerificationState.Set(int(state));
}
}  // namespace game
