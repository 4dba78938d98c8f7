#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "analytics/events/Participants.h"
#include "player/RewardData.h"

namespace game {
// The state of the item hunt when analytics are told of it.
struct ItemHuntInfo {
  int EventId = -1;
  int64_t GroupId = -1;
  int Rank = -1;  // as the player has last seen it
  FeatureVariantData Variant{};
  int TotalProgress = 0;

  struct BoostMode {
    int TargetScore = 0, Multiplier = 0, Duration = 0;
  };
  std::optional<std::vector<BoostMode>> BoostModes{};  // of the event; empty if it has none
  int BoostModeLoopType = 0;
  std::optional<BoostMode> CurrentBoostMode{};
  int CurrentBoostModeIndex = 0;
  bool IsBoostModeActive = false;
  int64_t BoostModeRemainingTime = 0;
  int BoostModeProgress = 0;  // towards the next boost mode
  int BoostActivationCount = 0;
  int64_t BoostActiveDuration = 0;
  int ProgressGainedByBoostMode = 0;
};

namespace GameAnalytics {
// The server has let the player into a challenge.
void SendItemHuntEnter(const ItemHuntInfo& hunt);
// `triggerReason` is "event_result" for the result dialog. For the info dialog it says what has opened the dialog.
void SendItemHuntDialogOpen(const ItemHuntInfo& hunt, std::string_view triggerReason);
// A won level has switched the boost mode on.
void SendItemHuntBoostModeActivated(const ItemHuntInfo& hunt);
// The rewards for the rank are claimed.
void SendItemHuntResult(const ItemHuntInfo& hunt, std::span<const RewardData> rewards,
                        const Participants& participants);
}  // namespace GameAnalytics
}  // namespace game
