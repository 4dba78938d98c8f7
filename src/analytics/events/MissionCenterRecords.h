#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "player/RewardData.h"

namespace game {
// The state of the mission center when analytics are told of it. Missions are identified by the number of their type.
struct MissionCenterInfo {
  int EventId = 0, SegmentIndex = 0;
  std::string EventKey{};
  FeatureVariantData Variant{};
  struct Mission {
    int Type = 0, Progress = 0;
    std::vector<int> StageRequirements{};
  };
  std::vector<Mission> Missions{};
  std::vector<std::vector<RewardData>> ChestRewards{};
};

namespace GameAnalytics {
void SendMissionCenterDialogOpenData(const MissionCenterInfo& center, bool isForceOpen);
// The reward of a mission's stage.
void SendMissionCenterMissionClaimData(const MissionCenterInfo& center, bool isForceClaim, int stage, int missionType);
// The reward for a stage of all missions. The first chest is 0; `capableStage` counts the stages that all missions have
// completed.
void SendMissionCenterChestClaimData(const MissionCenterInfo& center, int chest, int capableStage, bool isForceClaim);
void SendMissionCenterProgressData(const MissionCenterInfo& center, int missionType, int oldProgress, int deltaProgress,
                                   int newProgress);
void SendMissionCenterFinishData(int eventId);
}  // namespace GameAnalytics
}  // namespace game
