#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What the server says of a team chest: how many balls the team needs for each of its chests, what is in them, and what
// the members who brought most get at the end. Players belong to segments, each with chests of its own.
class TeamChestEventData {
 public:
  static constexpr int MostChests = 3;

  class Segment {
   public:
    explicit Segment(const ServerJson& json);
    bool IsUsable() const;
    // How many balls the whole team needs for each chest, from the first one. They rise, and the last one is the team's
    // goal.
    const std::vector<int>& Targets() const { return _targets; }
    int Goal() const { return _targets.back(); }
    const std::vector<RewardData>& ChestRewards(int chest) const { return _chests.CurrentRewards().at(size_t(chest)); }
    // From 1 on; other ranks get nothing.
    std::vector<RewardData> RankRewards(int rank) const;
    void UpdateRewards(RewardConditionType condition);

   private:
    std::vector<int> _targets;
    ConditionalEventRewardData _chests, _ranks;
  };

  explicit TeamChestEventData(const std::string& json);
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // Null if the event has no such segment, or one that cannot be played: its players do not see the event.
  const Segment* FindSegment(int index) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  FeatureVariantData _variant;
  std::vector<Segment> _segments;
  bool _isSegmented = true;  // otherwise the one segment is everybody's
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
