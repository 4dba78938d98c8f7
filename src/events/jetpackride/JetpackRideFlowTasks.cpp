/*
 * Feeds the home screen's flow with what the jetpack ride has to show: the progress animation, the
 * fail effect and the info dialog. The conditions are lambdas that ask the service anew when they
 * are called, so a task registered in one state can drop out if the state has changed by its turn.
 */
#include "events/jetpackride/JetpackRideFlowTasks.h"

#include "events/jetpackride/JetpackRideCommands.h"
#include "events/jetpackride/JetpackRideEventService.h"
#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"

namespace game {
namespace {
class JetpackRideProgressFlowTask final : public EventProgressFlowTask {
 public:
  JetpackRideProgressFlowTask()
      : EventProgressFlowTask(1, MainSceneFlowTaskOrder::JetpackRideProgress, DisplayType::JetpackRide) {}

 private:
  // The check comes before the base animation, so the result task is already registered when the
  // tile starts to fill.
  Routine RunProgressFlow(Ref<EventDisplayBase> tile, float seconds) override {
    if (tile->IsReadyToClaim()) JetpackRideFlowTasks::RegisterResult();
    return EventProgressFlowTask::RunProgressFlow(tile, seconds);
  }
};

JetpackRideEventService& Ride() {
  return JetpackRideEventService::Instance();
}
}  // namespace

void JetpackRideFlowTasks::RegisterProgress() {
  std::make_shared<JetpackRideProgressFlowTask>()->Register();
}
void JetpackRideFlowTasks::RegisterFail() {
  const auto play = [] {
    // Looked up when the task runs, because there may be no tile by then; in that case nothing
    // plays.
    if (auto* tile = MenuDisplayService::Instance().FindDisplay<EventDisplayBase>(DisplayType::JetpackRide))
      tile->PlayFailEffect();
  };
  const auto isPlaying = [] { return Ride().IsPlaying(); };
  DialogFlowTask::Register(
      MainSceneFlowTaskOrder::JetpackRideFail, play,
      {.Turn = {.DelayBeforeRunSeconds = 1}, .ShouldLockButtons = false, .IsAvailable = isPlaying});
}
void JetpackRideFlowTasks::RegisterResult() {
  const auto show = [] {
    Ride().ShowInfoDialog();
    Ride().OnResultShown();
  };
  // The comparison relies on the order of the enum: WaitingForClaim and Finished both pass. While
  // IsInDoubt holds for this event, the dialog is held back.
  DialogFlowTask::Register(MainSceneFlowTaskOrder::JetpackRideResult, show, {.IsAvailable = [] {
    return Ride().GetState() >= JetpackRideEventState::WaitingForClaim &&
           !SetJetpackRideStateCommand::IsInDoubt(Ride().CurrentEventId());
  }});
}
void JetpackRideFlowTasks::RegisterInfo(bool isFirst) {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::JetpackRideInfo, [] { Ride().ShowInfoDialog(); },
                           {.Turn = {.CanRunAfterPrelevelDialog = isFirst, .CanRunAfterPackJourneyUnlockDialog = false},
                            .ShouldLockButtons = isFirst,
                            .IsAvailable = [] { return Ride().IsPlaying(); }});
}
}  // namespace game
