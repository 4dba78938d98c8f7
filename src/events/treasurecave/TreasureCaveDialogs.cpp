/*
 * Chooses and opens the dialogs of the treasure cave by the state of TreasureCaveEventService. A
 * tap comes in through OnEventDisplayClick, and ShowInfoDialogAfterProgress picks between the
 * path, the win and the loss. TryJoinChallenge leads from the invitation by way of the server's
 * answer to the opponent search. The data for a dialog and for statistics is read before the
 * service is told that progress was seen or the challenge is finished, because those calls may
 * change it.
 */
#include "events/treasurecave/TreasureCaveDialogs.h"

#include "events/treasurecave/TreasureCaveAnalytics.h"
#include "events/treasurecave/TreasureCaveCooldownDialog.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCaveInfoDialog.h"
#include "events/treasurecave/TreasureCaveJoinDialog.h"
#include "events/treasurecave/TreasureCaveOpponentSearchDialog.h"
#include "events/treasurecave/TreasureCaveRewardClaimDialog.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// The numbers by which statistics know the dialogs.
enum DialogType { Join, Cooldown, Progress, Lose, NoProgress };

TreasureCaveEventService& Cave() {
  return TreasureCaveEventService::Instance();
}
void ShowMessage(const char* term) {
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}
// Runs onClose although no dialog was opened, so that whoever waits for the closing can go on.
void Refuse(const char* dialog, const Callback<>& onClose = {}) {
  LogManager::LogError(LogTag::TreasureCave, "Cannot show {} dialog! Invalid state.", dialog);
  ShowMessage("try_again_message");
  onClose();
}
TreasureCaveInfoViewData PathData(const Callback<>& onClose = {}) {
  // The last seen step and the current one go to the dialog together, each with its number of
  // players, so that it can show the way from one to the other.
  const int seen = Cave().LastSeenStep(), now = Cave().CurrentStep();
  return {.TotalLevels = Cave().TotalStepCount(),
          .LastSeenLevel = seen,
          .CurrentLevel = now,
          .LastSeenPlayerCount = Cave().GetPlayerCount(seen),
          .CurrentPlayerCount = Cave().GetPlayerCount(now),
          .Bots = Cave().GetBots(),
          .OnClose = onClose};
}
// To be called before OnProgressSeen: the record says whether the player has made progress that he had not seen.
void OnPathShown(bool fromDisplay) {
  // Seen step 2 and current step 3 count as Progress; two equal steps count as NoProgress.
  const bool hasProgressed = Cave().LastSeenStep() != Cave().CurrentStep();
  GameAnalytics::SendTreasureCaveDialogOpenData(GetTreasureCaveInfo(), hasProgressed ? Progress : NoProgress,
                                                fromDisplay);
}
}  // namespace

void TreasureCaveDialogs::OnEventDisplayClick() {
  // Comes before the state is read: a challenge may have been lost since the display was last
  // drawn, and must not be opened as a running one.
  if (Cave().TryFinishChallengeIfLost()) return ShowMessage("event_finished");
  switch (Cave().GetState()) {
    case TreasureCaveEventState::Playing:
      return ShowInfoDialog(true);
    case TreasureCaveEventState::ChallengeWon:
      // The win is asked for once more, so that a mismatch gives a plain message and not the error
      // that ShowResultDialog would log.
      return Cave().IsChallengeWon() ? ShowResultDialog(true) : ShowMessage("try_again_message");
    // Both states lead to the invitation, which is told through IsWaitingForTutorial which of them
    // it is.
    case TreasureCaveEventState::WaitingForTutorial:
    case TreasureCaveEventState::WaitingForStart:
      return ShowJoinDialog(true);
    case TreasureCaveEventState::WaitingForCooldown:
      return ShowCooldownDialog();
    default:
      LogManager::LogWarning(LogTag::TreasureCave, "Cannot show any dialog! Invalid state");
  }
}

void TreasureCaveDialogs::ShowJoinDialog(bool fromDisplay) {
  // Asked first, so that a player who is offline learns the real reason and no error is logged.
  if (!NetworkUtils::IsThereConnection()) return ShowMessage("internet_connection_required");
  if (!Cave().CanJoinChallenge()) return Refuse("join");
  DialogService::Instance().OpenDialog<TreasureCaveJoinDialog>("Dialogs/TreasureCave/TreasureCaveJoinDialog",
                                                               Cave().IsWaitingForTutorial());
  // The record is made before OnJoinDialogShown, which may change the state it describes.
  GameAnalytics::SendTreasureCaveDialogOpenData(GetTreasureCaveInfo(), Join, fromDisplay);
  // The flag is turned round: a tap on the display passes false, an invitation that came by itself
  // true.
  Cave().OnJoinDialogShown(!fromDisplay);
  Cave().OnAnyEventDialogShown();
}
// If the invitation is gone when the answer comes, the callbacks fall silent. That is fine: the home screen is gone as
// well.
void TreasureCaveDialogs::TryJoinChallenge(DialogBase& invitation, bool isTutorial) {
  const auto refuse = [&invitation](const char* term) {
    invitation.Close();
    ShowMessage(term);
  };
  const auto joined = [&invitation, isTutorial] {
    invitation.Close();
    ShowOpponentSearchDialog(isTutorial);
  };
  // Holds its own copy of refuse, because this function has long returned when the answer comes.
  // Only the invitation is held by reference, and the callbacks are bound to it.
  const auto failed = [&invitation, refuse] {
    // A failure does not prove that the player is outside: JoinTreasureCaveChallengeCommand also
    // reports one after a sync answer that it has taken over.
    if (!Cave().IsPlaying()) return refuse("internet_connection_required");
    invitation.Close();  // an earlier answer got lost, and the player is in the cave already
    ShowInfoDialog(false);
  };
  // Checked again although ShowJoinDialog has done so, since the event may have ended while the
  // invitation was open.
  if (!Cave().CanJoinChallenge()) return refuse("event_finished");
  if (!NetworkUtils::IsThereConnection()) return refuse("internet_connection_required");
  Cave().JoinChallenge({&invitation, joined}, {&invitation, failed});
}
void TreasureCaveDialogs::ShowOpponentSearchDialog(bool isTutorial) {
  // The challenge must be running already. After a join it is, because success is reported only
  // once the server's record is stored and the player is playing.
  if (!Cave().IsPlaying()) return Refuse("player finding");
  DialogService::Instance().OpenDialog<TreasureCaveOpponentSearchDialog>(
      "Dialogs/TreasureCave/TreasureCaveOpponentSearchDialog", PathData(), isTutorial);
  Cave().OnAnyEventDialogShown();
}
void TreasureCaveDialogs::ShowCooldownDialog() {
  DialogService::Instance().OpenDialog<TreasureCaveCooldownDialog>("Dialogs/TreasureCave/TreasureCaveCooldownDialog");
  // Reported as opened from the display, since OnEventDisplayClick leads here.
  GameAnalytics::SendTreasureCaveDialogOpenData(GetTreasureCaveInfo(), Cooldown, true);
  Cave().OnAnyEventDialogShown();
}

void TreasureCaveDialogs::ShowInfoDialog(bool fromDisplay, const Callback<>& onClose) {
  if (!Cave().IsPlaying()) return Refuse("info", onClose);
  // PathData has to be built before OnProgressSeen below; afterwards the old step would be lost
  // and the dialog would have no progress to show.
  DialogService::Instance().OpenDialog<TreasureCaveInfoDialog>("Dialogs/TreasureCave/TreasureCaveInfoDialog",
                                                               PathData(onClose));
  OnPathShown(fromDisplay);
  Cave().OnProgressSeen();
  Cave().OnAnyEventDialogShown();
}
void TreasureCaveDialogs::ShowResultDialog(bool fromDisplay, const Callback<>& onClose) {
  if (!Cave().IsChallengeWon()) return Refuse("result", onClose);
  DialogService::Instance().OpenDialog<TreasureCaveRewardClaimDialog>(
      "Dialogs/TreasureCave/TreasureCaveRewardClaimDialog", PathData(onClose));
  OnPathShown(fromDisplay);
  // Finishing comes after the dialog has its data and statistics have theirs, as both describe the
  // challenge that ends here.
  Cave().TryFinishChallenge();
  Cave().OnProgressSeen();
  Cave().OnAnyEventDialogShown();
}
// Shows how the player falls while the others go on to the next step.
void TreasureCaveDialogs::ShowLoseDialog(const Callback<>& onClose) {
  // Unlike Refuse, this shows the player no message, but onClose still runs.
  if (!Cave().IsChallengeLost()) {
    LogManager::LogError(LogTag::TreasureCave, "Cannot show lose dialog! Invalid state.");
    return onClose();
  }
  TreasureCaveInfoViewData path = PathData(onClose);
  // The fall starts where the player stands, so the seen values are set to the current ones. If he
  // stands at step 2, the new number of players is the one for step 3, less 1 for himself.
  path.LastSeenLevel = path.CurrentLevel;
  path.LastSeenPlayerCount = path.CurrentPlayerCount;
  path.CurrentPlayerCount = Cave().GetPlayerCount(path.CurrentLevel + 1) - 1;
  // Only a time below 0 counts as run out; at exactly 0 the loss is put down to the level. This
  // has to be read before TryFinishChallenge.
  path.LostReason = Cave().ChallengeRemainingTime() < 0 ? TreasureCaveChallengeLostReason::Time
                                                        : TreasureCaveChallengeLostReason::LevelFail;
  // The data is moved into the dialog, so path must not be read after this.
  DialogService::Instance().OpenDialog<TreasureCaveInfoDialog>("Dialogs/TreasureCave/TreasureCaveInfoDialog",
                                                               std::move(path));
  GameAnalytics::SendTreasureCaveDialogOpenData(GetTreasureCaveInfo(), Lose, false);
  Cave().TryFinishChallenge();
  Cave().OnAnyEventDialogShown();
}

void TreasureCaveDialogs::ShowInfoDialogAfterProgress(const Callback<>& onClose) {
  // Won and lost come first because ShowInfoDialog accepts only a running challenge. In any other
  // state it refuses and still runs onClose, so the caller is not left waiting.
  if (Cave().IsChallengeWon()) return ShowResultDialog(false, onClose);
  if (Cave().IsChallengeLost()) return ShowLoseDialog(onClose);
  ShowInfoDialog(false, onClose);
}
}  // namespace game
