#pragma once
#include <optional>
#include <string>
#include <vector>

#include "analytics/Payload.h"
#include "foundation/scopes/Service.h"

namespace game {
// How the super ball changes for players of a certain rating, the more levels they win in a row with it.
struct DynamicSuperBallData {
  float RatingMin = 0, RatingMax = 50000;  // RatingMax is exclusive

  // How many wins in a row each bought offer to go on costs.
  int SpaceEgoReduction = 0, TimeEgoReduction = 0;
  int MinLevelDuration = 105, MaxItemCount = 402;  // limits for all changes of the next level
  int InitialMatchCount = 5, InitialTimeReduction = 35, InitialSuperRocketPower = 4;
  // The first level after the activation gets easier.
  float FirstLevelItemDecreaseRatio = 0.25f, FirstLevelTimeChangeRatio = 0.25f;
  // Between these counts of wins the values below go from their start to their end; equal counts switch that off.
  int ConsecutiveWinStartCount = 10, ConsecutiveWinEndCount = 30;
  float ItemAdditionRatioStart = 0, ItemAdditionRatioEnd = -0.2f;  // negative ones add items
  float TimeChangeRatioStart = 0, TimeChangeRatioEnd = -0.2f;
  int MatchCountEnd = 5, TimeReductionEnd = 35;
};

// Tunes the super ball, and the levels that are played with it, to how good the player is. Without a rating the ball is
// as SuperBallData says.
class DynamicSuperBallService final : public Service<DynamicSuperBallService, ServiceScopeType::ApplicationScope> {
 public:
  using Table = std::vector<DynamicSuperBallData>;  // the first row whose range holds the player's rating is his

  void Initialize(Table table, const std::string& abTestVariantId);
  void InitializeWithDefaultValues() { Initialize({{}}, ""); }

  struct Values {
    float MatchCount = 0, TimeReduction = 0;
    int SuperRocketPower = 0;
    float LevelDurationChangeRatio = 0, ItemAdditionRatio = 0;
  };
  // Calculates the values of the level that begins now; does nothing without a rating. `isEnabledNow`: it is the first
  // level with the ball.
  void TryCalculateCurrentValues(int dynamicStreak, bool isEnabledNow);
  const std::optional<Values>& CurrentValues() const { return _values; }
  // Called after a won level, when the player's current level is the next one already.
  void TryModifyNextLevel(int dynamicStreak, bool isEnabledNow);
  // Returns the new streak after a won level.
  int UpdateDynamicStreak(int dynamicStreak) const;
  // For the end of a level; empty without a rating.
  Payload GetAnalyticsData() const;

 private:
  void TryLoadDynamicSuperBallData();
  Values CalculateValues(int streak, bool isEnabledNow) const;

  Table _table;
  std::string _abTestVariantId;
  std::optional<DynamicSuperBallData> _data;  // of the player's rating
  std::optional<Values> _values;
  Subscription _segmentationUpdated;
};
}  // namespace game
