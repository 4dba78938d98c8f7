/*
 * Decides which dialog of the star race comes next. ShowCurrent gives the first gift, or picks the
 * result, info or join dialog by the state of the race. These three must pass MayShow, and tell
 * the race service once they have been opened. JoinStage goes by way of the nickname dialog, sends
 * the join and shows a search, after which ShowCurrent goes on with the race. ShowClaimedChest
 * hands out the chest of a won stage.
 */
#include "events/ririduda/RiriDudaDialogs.h"

#include "backend/GameBackendService.h"
#include "engine/core/Random.h"
#include "events/races/OpponentSearchDialog.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "events/ririduda/RiriDudaInfoDialog.h"
#include "events/ririduda/RiriDudaJoinDialog.h"
#include "events/ririduda/RiriDudaResultDialog.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/rewards/GenericChestRewardDialog.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardChest.h"
#include "social/nickname/SetNicknameDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
using enum RiriDudaEventState;

namespace {
const std::string Folder = "Dialogs/RiriDuda/";

RiriDudaEventService& Race() {
  return RiriDudaEventService::Instance();
}
void Tell(const char* term) {
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}
// The state is checked first, so a wrong one is logged as an error even when offline. A missing
// server is not logged; the player just gets a message.
bool MayShow(const char* dialog, bool isTime) {
  if (!isTime) {
    LogManager::LogError(LogTag::RiriDuda, "Cannot show {} dialog! Invalid state.", dialog);
    Tell("try_again_message");
    return false;
  }
  const bool isOnline = GameBackendService::IsThereServer();
  if (!isOnline) Tell("internet_connection_required");
  return isOnline;
}
}  // namespace

// The gift for the first race is shown before the race itself, even if the server answers only after the search dialog
// has closed.
void RiriDudaDialogs::ShowCurrent() {
  if (const RewardData gift = Race().TakeFirstEnterGift(); !gift.IsNothing()) {
    // Comes back here after the claim. TakeFirstEnterGift must give nothing the second time, or
    // the gift would be shown again instead of the race.
    const auto showRace = [] { ShowCurrent(); };
    GenericRewardFlowController::Start(Folder + "RiriDudaStartGiftDialog", {.Rewards = {gift},
                                                                            .Claim = "RiriDudaFirstEnterReward",
                                                                            .OnClaimed = showRace,
                                                                            .ShouldAddDelayedRewards = true});
    return;
  }
  switch (Race().GetState()) {
    case StageWon:
    case StageLost:
      return ShowResult();
    case PlayingStage:
      return ShowInfo();
    // Also reached in states in which nobody can join; MayShow then refuses in ShowJoin.
    default:
      return ShowJoin();
  }
}
void RiriDudaDialogs::ShowJoin() {
  const auto state = Race().GetState();
  if (!MayShow("join", state == WaitingForTutorial || state == WaitingForStart)) return;
  DialogService::Instance().OpenDialog<RiriDudaJoinDialog>(Folder + "RiriDudaJoinDialog");
  Race().OnJoinDialogShown();
}
void RiriDudaDialogs::ShowInfo() {
  if (!MayShow("info", Race().GetState() == PlayingStage)) return;
  DialogService::Instance().OpenDialog<RiriDudaInfoDialog>(Folder + "RiriDudaInfoDialog");
  Race().OnInfoDialogShown();
}
void RiriDudaDialogs::ShowResult() {
  const auto state = Race().GetState();
  if (!MayShow("result", state == StageWon || state == StageLost)) return;
  DialogService::Instance().OpenDialog<RiriDudaResultDialog>(Folder + "RiriDudaResultDialog");
  Race().OnResultDialogShown();
}

// The search lasts a set time and does not wait for the server, so whether the stage was joined is
// asked only now.
static void ShowRaceAfterSearch() {
  if (Race().DidUserJoinStage()) return RiriDudaDialogs::ShowCurrent();
  Race().OnJoinGivenUp();
  Tell("star_race_join_failed");
}
void RiriDudaDialogs::JoinStage(const Callback<>& onFound) {
  // `onFound` runs when the search ends, whether or not a stage was joined, and before the next
  // dialog opens.
  const Callback<> onSearched{&Race(), [onFound] {
    onFound();
    ShowRaceAfterSearch();
  }};
  const Callback<> search{&Race(), [onSearched] {
    // If the stage cannot be joined by now, nothing is sent and the search ends at once.
    if (!Race().CanJoinStage()) return onSearched();
    Race().SendJoinStage();
    auto& dialog =
        DialogService::Instance().CreateDialog<OpponentSearchDialog>(Folder + "RiriDudaOpponentSearchDialog");
    dialog.Initialize(Race().CurrentVisualStage());
    // Leaves the answer to the join two to three seconds to arrive.
    dialog.CloseAfter(Random::Instance().Float(2, 3), onSearched);
    dialog.Show(false);
  }};
  // The same callback twice: whichever is called, the search goes on.
  SetNicknameDialog::TryOpen("RiriDudaJoin", search, search);
}

void RiriDudaDialogs::ShowClaimedChest(Vec3 from) {
  const auto chest = Race().TakeClaimedChest();
  auto& dialog = DialogService::Instance().CreateDialog<GenericChestRewardDialog>(Folder + "RiriDudaChestRewardDialog");
  dialog.Initialize();
  // The colour belongs to the chest that was taken, not to the stage the race is in now.
  dialog.Object().GetInTree<RecolorController>()->ApplyColor(chest.VisualStage);
  dialog.Object().GetInTree<RewardChest>()->ComeFrom(from);
  const auto inviteToNextStage = [] { RiriDudaEventService::RegisterJoinDialog(); };
  GenericRewardFlowController::Start(dialog, {.Rewards = chest.Rewards,
                                              .Claim = "RiriDudaStageWin",
                                              .OnClaimed = inviteToNextStage,
                                              .ShouldAddDelayedRewards = true});
}
}  // namespace game
