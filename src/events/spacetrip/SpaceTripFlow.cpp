/*
 * Queues what the home screen presents of the space trip after a level, as tasks on its main lane.
 * SpaceTripEventService calls RegisterProgress for a won level and RegisterDialogs at the level's
 * end. The dialogs are chosen by the trip's state, and the conditions handed to the tasks ask for
 * that state again.
 */
#include "events/spacetrip/SpaceTripFlow.h"

#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/spacetrip/SpaceTripJoinDialog.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "system/DeviceUtils.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum SpaceTripEventState;

static SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}
static bool IsOnLane(MainSceneFlowTaskOrder order, const FlowTaskSearch& where) {
  return bool(FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Find(int(order), where));
}

void SpaceTripFlow::RegisterDialogs() {
  // Playing is included for a player who takes part but has not seen the join dialog yet.
  const auto canJoin = [] {
    const auto state = Trip().GetState();
    return state == WaitingForJoin || state == Playing;
  };
  // In doubt the result has to wait, since the server may still correct the balls and steps it
  // would show.
  const auto isEnding = [] {
    const auto state = Trip().GetState();
    return (state == FinishedWithExtraBall || state == ShowingFinished) && !Trip().IsInDoubt();
  };
  const auto open = [] { SpaceTripGameDialog::Open(); };
  const auto remind = [] {
    // Counts the reminder, so that the next one needs a longer absence: 20 levels, then 50, then
    // 100.
    Trip().OnInfoAutomaticallyShown();
    SpaceTripGameDialog::Open();
  };
  // A join dialog on the same lane, even a completed one, rules the reminder out: the player has
  // just been told of the trip.
  const auto canRemind = [] {
    return Trip().IsPlaying() &&
           !IsOnLane(MainSceneFlowTaskOrder::SpaceTripJoin, {.Active = true, .Upcoming = true, .Completed = true});
  };
  if (NetworkUtils::IsThereConnection() && canJoin() && !Trip().IsJoinDialogShown())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::SpaceTripJoin, [] { SpaceTripJoinDialog::Open(); },
                             {.Turn = {.CanRunAfterPackJourneyUnlockDialog = false}, .IsAvailable = canJoin});
  // The condition is tested here and also given to the task, as the state can change before its
  // turn comes.
  if (isEnding()) DialogFlowTask::Register(MainSceneFlowTaskOrder::SpaceTripResult, open, {.IsAvailable = isEnding});
  if (Trip().IsInfoDue())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::SpaceTripInfo, remind,
                             {.Turn = {.DelayBeforeRunSeconds = 1,
                                       .CanRunAfterPrelevelDialog = false,
                                       .CanRunAfterPackJourneyUnlockDialog = false},
                              .ShouldLockButtons = false,
                              .IsAvailable = canRemind});
}

// OnLevelWon has already stored the balls and sent the state, so neither depends on this task
// being run.
void SpaceTripFlow::RegisterProgress(int gainedBalls) {
  std::make_shared<EventProgressFlowTask>(gainedBalls, MainSceneFlowTaskOrder::SpaceTripProgress,
                                          DisplayType::SpaceTrip)
      ->Register();
}
bool SpaceTripFlow::IsProgressWaiting() {
  // Completed tasks do not count here, so the tile may update its badge once the balls have
  // arrived.
  return IsOnLane(MainSceneFlowTaskOrder::SpaceTripProgress, {.Active = true, .Upcoming = true});
}
}  // namespace game
