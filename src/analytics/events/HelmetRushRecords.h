#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "analytics/events/Participants.h"
#include "player/RewardData.h"

namespace game {
// The steps on which the player collects rewards during a helmet rush.
struct HelmetRushMarathonInfo {
  int TotalStepCount = 0;
  int CurrentStep = 0;  // from 1 on
  int RelativeProgress = 0;
  int CurrentProgress = 0;
  std::vector<int> Targets{};  // of all steps
  int SegmentIndex = 0;
};

namespace GameAnalytics {
// The server has let the player into a group.
void SendHelmetRushEnterData(int eventId, const FeatureVariantData& variant, int64_t groupId);
// The rewards for the rank are claimed.
void SendHelmetRushClaimData(int eventId, const FeatureVariantData& variant, int64_t groupId, int rank, int helmetCount,
                             std::span<const RewardData> rewards, const Participants& participants);
// The info or result dialog is shown. `marathonRewards` can be claimed there; `marathon` is empty while the event has
// no steps.
void SendHelmetRushDialogOpenEvt(int eventId, const FeatureVariantData& variant, int64_t groupId, int rank,
                                 std::span<const RewardData> marathonRewards,
                                 const std::optional<HelmetRushMarathonInfo>& marathon);
}  // namespace GameAnalytics
}  // namespace game
