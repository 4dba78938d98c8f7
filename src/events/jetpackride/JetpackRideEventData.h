#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/jetpackride/JetpackRideUtils.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What the server says of a jetpack ride: its checkpoints, for each segment of players.
class JetpackRideEventData {
 public:
  explicit JetpackRideEventData(const std::string& json);
  // Whether each segment has ten checkpoints that can be reached.
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // Those of the nearest segment there is.
  const JetpackRideCheckpoints& Checkpoints(int segment) const;
  int NearestSegment(int segment) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  FeatureVariantData _variant;
  std::vector<JetpackRideCheckpoints> _defaultSegments, _segments;
  std::vector<ConditionalOverrides> _overrides;  // by segment; there may be fewer
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
