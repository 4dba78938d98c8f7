/*
 * Queues the pass's tiles, invitations and dialogs as tasks of the home screen instead of opening
 * them at once. RivetPassEventService registers them when the home screen starts or a level ends.
 * Conditions are handed over as functions that ask the service again, because its state can change
 * between registration and a task's turn.
 */
#include "shop/pass/RivetPassFlowTasks.h"

#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "shop/pass/RivetPassCommands.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassInitialRewardsDialog.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
RivetPassEventService& Pass() {
  return RivetPassEventService::Instance();
}

class RivetPassPurchaseResultFlowTask final : public BaseMainSceneFlowTask {
 public:
  RivetPassPurchaseResultFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::RivetPassPurchaseSuccess) {}
  bool ShouldLockButtons() override { return true; }
  bool IsAvailablePreCheck() override {
    return BaseMainSceneFlowTask::IsAvailablePreCheck() && Pass().ShouldShowActivation();
  }
  Routine Run() override {
    // The gifts come first, then the dialog with the unlocked path. Waiting for all dialogs to
    // close keeps the task running until the player is done.
    const Task gifts = RivetPassInitialRewardsDialog::Open();
    while (gifts.IsRunning()) co_await NextFrame();
    Pass().ShowInfoDialog(RivetPassInfoDialogOpenReason::AfterPurchase);
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  }
};

// The invitation leads to the info dialog as well, which then need not open by itself.
bool IsJoinRegistered() {
  // Completed tasks count too, so an invitation that was already shown still holds the info dialog
  // back.
  return bool(FlowTaskService::Instance()
                  .Lane(FlowTaskLaneType::MainScene)
                  .Find(int(MainSceneFlowTaskOrder::RivetPassJoin),
                        {.Active = true, .Upcoming = true, .Completed = true, .Running = true}));
}
}  // namespace

void RivetPassFlowTasks::RegisterProgress(int stars) {
  std::make_shared<EventProgressFlowTask>(stars, MainSceneFlowTaskOrder::RivetPassProgress, DisplayType::RivetPass)
      ->Register();
}
void RivetPassFlowTasks::RegisterActivation() {
  // A completed task does not block a new one, since another purchase needs it again; a running
  // one does.
  std::make_shared<RivetPassPurchaseResultFlowTask>()->Register({.CheckAlreadyCompleted = false, .CheckRunning = true});
}
void RivetPassFlowTasks::RegisterFinished() {
  // While the state sent to the server is in doubt, the dialog is held back, as closing it would
  // grant the rewards.
  const auto isDue = [] {
    return Pass().GetState() == RivetPassEventState::WaitingForFinishedDialog &&
           !SetPassStateCommand::IsInDoubt(Pass().CurrentEventId());
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::RivetPassResult, [] { Pass().ShowFinishedDialog(); },
                           {.Turn = {.DelayBeforeRunSeconds = 0.5f}, .IsAvailable = isDue});
}
void RivetPassFlowTasks::RegisterJoin() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::RivetPassJoin, [] { Pass().ShowJoinDialog(); },
                           {.Turn = {.DelayBeforeRunSeconds = 1}, .IsAvailable = [] { return !Pass().IsKnown(); }});
}
void RivetPassFlowTasks::RegisterInfo(InfoReason reason) {
  const auto show = [reason] {
    // Counted when the dialog really opens, so a task that never gets its turn does not use up one
    // of the automatic shows.
    if (reason == InfoReason::LongUnseen) Pass().CountAutomaticShow();
    Pass().ShowInfoDialog(RivetPassInfoDialogOpenReason::Normal);
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::RivetPassInfo, show,
                           {.Turn = {.DelayBeforeRunSeconds = 1,
                                     .CanRunAfterPrelevelDialog = false,
                                     .CanRunAfterPackJourneyUnlockDialog = false},
                            .ShouldLockButtons = reason == InfoReason::ExtraRewardReached,
                            .IsAvailable = [] { return !IsJoinRegistered() && Pass().IsRunning(); }});
}
}  // namespace game
