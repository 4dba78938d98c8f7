#include "events/missioncenter/MissionCenterFlowTasks.h"

#include "events/missioncenter/MissionCenterEventService.h"
#include "mainscene/flow/DialogFlowTask.h"

namespace game {
static MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}
void MissionCenterFlowTasks::RegisterJoin() {
  const auto open = [] { Center().OpenInfoDialog(); };
  DialogFlowTask::Register(
      MainSceneFlowTaskOrder::MissionCenterJoin, open,
      {.Turn = {.DelayBeforeRunSeconds = 0.25f}, .IsAvailable = [] { return Center().IsJoinNews(); }});
}
void MissionCenterFlowTasks::RegisterInfo() {
  const auto open = [] { Center().OpenInfoDialog(); };
  const auto isAvailable = [] { return !Center().ShouldForceClaim() && Center().AreThereNewChests(); };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MissionCenterInfo, open, {.IsAvailable = isAvailable});
}
void MissionCenterFlowTasks::RegisterForceClaim() {
  const auto open = [] { Center().OpenInfoDialog(true); };
  DialogFlowTask::Register(
      MainSceneFlowTaskOrder::MissionCenterForceClaim, open,
      {.Turn = {.DelayBeforeRunSeconds = 0.25f}, .IsAvailable = [] { return Center().ShouldForceClaim(); }});
}
void MissionCenterFlowTasks::RegisterBanners(Callback<> show) {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MissionCenterProgressBanners, [show] { show(); },
                           {.Turn = {.CanRunAfterPrelevelDialog = false, .CanRunAfterPackJourneyUnlockDialog = false},
                            .ShouldLockButtons = false});
}
}  // namespace game
