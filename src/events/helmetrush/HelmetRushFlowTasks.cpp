/*
 * Queues and opens the dialogs of the helmet rush and shows what has been paid. The register
 * methods put OpenDialog into the home screen's flow with a condition, and OpenDialog picks the
 * dialog from the state at the moment it runs. Paid rewards go through ShowPaid, which chains them
 * by callbacks: first the rank, then the steps of the road, then the celebrations.
 */
#include "events/helmetrush/HelmetRushFlowTasks.h"

#include "collection/sets/Celebrations.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/helmetrush/HelmetRushInfoDialog.h"
#include "events/helmetrush/HelmetRushJoinDialog.h"
#include "events/helmetrush/HelmetRushResultDialog.h"
#include "events/rewards/PersonalRoadDialog.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/RewardUtils.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"

namespace game {
HelmetRushProgressFlowTask::HelmetRushProgressFlowTask(int helmets)
    : EventProgressFlowTask(helmets, MainSceneFlowTaskOrder::HelmetRushProgress, DisplayType::HelmetRush) {}
void HelmetRushProgressFlowTask::TryRegister(int helmets) {
  // While one task waits, a second is not added, and the waiting one keeps its own number of
  // helmets. ChooseEvent also asks IsWaiting, to hold back the rank.
  if (!IsWaiting()) std::make_shared<HelmetRushProgressFlowTask>(helmets)->Register();
}
bool HelmetRushProgressFlowTask::IsWaiting() {
  return EventProgressFlowTask::IsWaiting(MainSceneFlowTaskOrder::HelmetRushProgress);
}
Routine HelmetRushProgressFlowTask::RunProgressFlow(Ref<EventDisplayBase> eventDisplay, float animationDuration) {
  // A tile that is ready to claim is in WaitingForClaim, where OpenDialog would open the result
  // instead of the info dialog, so none is queued then.
  if (!eventDisplay->IsReadyToClaim() && HelmetRushEventService::Instance().ShouldShowInfoByItself())
    HelmetRushFlow::TryRegisterInfo();
  co_await EventProgressFlowTask::RunProgressFlow(eventDisplay, animationDuration);
}

void HelmetRushFlow::TryRegisterJoin() {
  // The player may have joined by the time the task runs. Without this test OpenDialog would then
  // open another dialog in the place meant for joining.
  const auto canJoin = [] {
    return HelmetRushEventService::Instance().State() == HelmetRushEventState::WaitingForChallengeJoin;
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::HelmetRushJoin, OpenDialog,
                           {.Turn = {.CanRunAfterPackJourneyUnlockDialog = false}, .IsAvailable = canJoin});
}
void HelmetRushFlow::TryRegisterInfo() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::HelmetRushInfo, OpenDialog,
                           {.IsAvailable = [] { return HelmetRushEventService::Instance().ShouldShowInfoByItself(); }});
}
void HelmetRushFlow::TryRegisterResult() {
  // The connection is part of the condition because OpenDialog would otherwise greet an offline
  // player with a message he did not ask for.
  DialogFlowTask::Register(MainSceneFlowTaskOrder::HelmetRushResult, OpenDialog, {.IsAvailable = [] {
    return HelmetRushEventService::Instance().State() == HelmetRushEventState::WaitingForClaim &&
           NetworkUtils::IsThereConnection();
  }});
}

void HelmetRushFlow::OpenDialog() {
  const HelmetRushEventState state = HelmetRushEventService::Instance().State();
  auto& dialogs = DialogService::Instance();
  // Stands before the connection test, so this dialog can open offline; the other two cannot.
  if (state == HelmetRushEventState::WaitingForChallengeJoin)
    return dialogs.OpenDialog<HelmetRushJoinDialog>("Dialogs/HelmetRush/HelmetRushJoinDialog");
  if (state != HelmetRushEventState::Playing && state != HelmetRushEventState::WaitingForClaim)
    return LogManager::LogWarning(LogTag::HelmetRush, "Can't show any dialog with state {0}", EnumName(state));
  if (!NetworkUtils::IsThereConnection())
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("need_connection_helmet_rush"));
  if (state == HelmetRushEventState::Playing)
    dialogs.OpenDialog<HelmetRushInfoDialog>("Dialogs/HelmetRush/HelmetRushInfoDialog");
  else
    dialogs.OpenDialog<HelmetRushResultDialog>("Dialogs/HelmetRush/HelmetRushResultDialog");
}

void HelmetRushFlow::OpenRoad(bool isLesson) {
  const auto& event = HelmetRushEventService::Instance();
  // Does nothing for a player without a road.
  if (const auto* road = event.Marathon())
    PersonalRoadDialog::Open("Dialogs/HelmetRush/HelmetRushRewardDialog", *road, event.ClaimedSteps(), isLesson);
}
std::string HelmetRushFlow::RankName(int rank) {
  // Names the end of a dialog's path: ranks 1 to 3 have their own, 4 to 10 share "4", and from 11
  // on it is "1000". Rank 7 thus opens the dialog that ends in Rank4.
  return rank < 4 ? std::to_string(rank) : rank < 11 ? "4" : "1000";
}
// After a rank, sets are celebrated once all cards have been seen.
static void ShowSteps(bool isAfterRank) {
  const Callback<> celebrate = isAfterRank ? Callback<>([] { Celebrations::Register(); }) : Callback<>();
  // Taken only now, after the rank's cards, so until then the service still holds them. Rewards of
  // several steps are merged into one list for a single dialog.
  const auto rewards = RewardUtils::AggregateRewardDataList(HelmetRushEventService::Instance().TakePaidStepRewards());
  // Without a rank the callback is empty, so calling it has to do nothing.
  if (rewards.empty()) return celebrate();
  // Either the controller celebrates or the callback does, never both: HasCelebrations is on only
  // when no rank came before.
  GenericRewardFlowController::Start("Dialogs/HelmetRush/HelmetRushMarathonRewardClaimDialog",
                                     {.Rewards = rewards,
                                      .Claim = "HelmetRushMarathonClaim",
                                      .OnClaimed = celebrate,
                                      .HasCelebrations = !isAfterRank});
}
void HelmetRushFlow::ShowPaid(int rank, const std::vector<RewardData>& rankRewards) {
  // A rank that pays nothing is skipped, and the steps are then shown as if there had been no
  // rank.
  if (rankRewards.empty()) return ShowSteps(false);
  const Callback<> showSteps{[] { ShowSteps(true); }};
  // Celebrations are off here because ShowSteps registers them at the end of the chain, even if no
  // step was paid.
  GenericRewardFlowController::Start(
      "Dialogs/HelmetRush/HelmetRushClaimDialogRank" + RankName(rank),
      {.Rewards = rankRewards, .Claim = "HelmetRushRankClaim", .OnClaimed = showSteps, .HasCelebrations = false});
}
}  // namespace game
