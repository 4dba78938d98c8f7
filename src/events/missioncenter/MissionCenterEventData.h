#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/missioncenter/MissionCenterStages.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What players of one segment do in a mission center, and what they get for it.
struct MissionCenterSegment {
  std::vector<MissionEntry> Missions;  // without progress
  ConditionalEventRewardData Chests;   // one for each stage

  // Whether the game knows the types of all missions.
  bool IsAllMissionTypesImplemented() const;
  const std::vector<RewardData>& ChestRewards(int chest) const { return Chests.CurrentRewards().at(size_t(chest)); }
};

// What the server says of a mission center.
class MissionCenterEventData {
 public:
  explicit MissionCenterEventData(const std::string& json);
  // Each segment has one to four missions of different types, with a goal for each stage, and all chests.
  bool IsUsable() const;

  const std::string& EventKey() const { return _eventKey; }
  const FeatureVariantData& Variant() const { return _variant; }
  // The segment with that index, or the nearest one there is.
  const MissionCenterSegment& Segment(int index) const;
  // Some chests change with the features that the player has.
  void UpdateRewards();

 private:
  std::string _eventKey;
  FeatureVariantData _variant;
  std::vector<MissionCenterSegment> _segments;
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
