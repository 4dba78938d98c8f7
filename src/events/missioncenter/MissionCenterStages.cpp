#include "events/missioncenter/MissionCenterStages.h"

#include <algorithm>

namespace game {
int MissionCenterStages::CurrentStage() const {
  if (Missions.empty()) return -1;
  return std::ranges::min(Missions, {}, &MissionEntry::LastClaimedStage).LastClaimedStage + 1;
}
int MissionCenterStages::CapableStage() const {
  if (Missions.empty()) return 0;
  int stage = 0;
  while (stage < MissionStageCount && CompletedMissionCount(stage) == int(Missions.size())) ++stage;
  return stage;
}
int MissionCenterStages::CompletedMissionCount(int stage) const {
  return int(std::ranges::count_if(Missions, [stage](const auto& each) { return each.IsCompletedForStage(stage); }));
}
int MissionCenterStages::ClaimedMissionCount() const {
  return int(std::ranges::count_if(
      Missions, [stage = CurrentStage()](const auto& each) { return each.IsClaimedForStage(stage); }));
}
int MissionCenterStages::ClaimableMissionCount() const {
  const int stage = CurrentStage();
  return int(std::ranges::count_if(Missions, [stage](const auto& each) {
    return stage <= MaxMissionStage && !each.IsClaimedForStage(stage) && each.IsCompletedForStage(stage);
  }));
}
bool MissionCenterStages::CanCompleteCurrentStage() const {
  const int stage = CurrentStage();
  return stage >= 0 && stage <= MaxMissionStage && CompletedMissionCount(stage) == int(Missions.size());
}
std::vector<int> MissionCenterStages::ChestsBelow(int stage) const {
  std::vector<int> chests;
  for (int chest = 0; chest < stage; ++chest)
    if (!IsChestClaimed(chest)) chests.push_back(chest);
  return chests;
}
}  // namespace game
