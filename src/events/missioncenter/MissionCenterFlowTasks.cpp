#include "events/missioncenter/MissionCenterFlowTasks.h"

#include "events/missioncenter/MissionCenterEventService.h"
#include "mainscene/flow/DialogFlowTask.h"

namespace game {
static MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}
void MissionCenterFlowTasks::RegisterJoin() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MissionCenterJoin, [] {
    Center().OpenInfoDialog();
  }, {.Turn = {.DelayBeforeRunSeconds = 0.25f}, .IsAvailable = [] { return Center().IsJoinNews(); }});
}
void MissionCenterFlowTasks::RegisterInfo() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MissionCenterInfo, [] {
    Center().OpenInfoDialog();
  }, {.IsAvailable = [] { return !Center().ShouldForceClaim() && Center().AreThereNewChests(); }});
}
void MissionCenterFlowTasks::RegisterForceClaim() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MissionCenterForceClaim, [] {
    Center().OpenInfoDialog(true);
  }, {.Turn = {.DelayBeforeRunSeconds = 0.25f}, .IsAvailable = [] { return Center().ShouldForceClaim(); }});
}
void MissionCenterFlowTasks::RegisterBanners(Callback<> show) {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::MissionCenterProgressBanners, [show] { show(); },
                           {.Turn = {.CanRunAfterPrelevelDialog = false, .CanRunAfterPackJourneyUnlockDialog = false},
                            .ShouldLockButtons = false});
}
}  // namespace game
