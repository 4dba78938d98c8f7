/*
 * Picks the row of a table that fits the player's rating and turns the win streak into values for
 * the ball and for the next level. The row is looked for at initialization and, until one is
 * found, after each update of the segmentation data. The calculated values are kept for readers,
 * handed to the level modifier after a win and reported at the end of a level. Without a row no
 * values are calculated, and the streak passes through unchanged.
 */
#include "superball/DynamicSuperBallService.h"

#include <algorithm>

#include "abtest/UserSegmentationService.h"
#include "database/dao/LevelModificationDao.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "gameplay/offers/EgoService.h"
#include "levels/data/LevelModifierService.h"
#include "player/InventoryService.h"
#include "superball/SuperBallService.h"

namespace game {
void DynamicSuperBallService::Initialize(Table table, const std::string& abTestVariantId) {
  _table = std::move(table);
  _abTestVariantId = abTestVariantId;
  // What came from an earlier table must go, since the search below may find nothing and would
  // leave the old row in force.
  _data.reset();
  _values.reset();
  // Subscribed before the first try, because a successful try ends the subscription. The other way
  // round it would stay active, and a later update could replace the row.
  _segmentationUpdated = UserSegmentationService::Instance().OnSegmentationDataUpdated.Subscribe(
      {this, [this] { TryLoadDynamicSuperBallData(); }});
  TryLoadDynamicSuperBallData();
}

void DynamicSuperBallService::TryLoadDynamicSuperBallData() {
  // A missing rating becomes an empty text, which gives no number. The subscription then stays,
  // and the next update tries again.
  const std::string text = UserSegmentationService::Instance().GetPostCalcValue("glicko_rating").value_or("");
  const auto rating = ParseNumber<double>(text);
  if (!rating)
    return LogManager::LogWarning(LogTag::SuperBall,
                                  "Dynamic SuperBall is not active because Glicko rating is not available.");
  // The lower bound belongs to the row, the upper one does not: with rows 0 to 1500 and 1500 to
  // 3000, a rating of 1500 falls into the second.
  const auto found = std::ranges::find_if(
      _table, [&](const auto& data) { return data.RatingMin <= *rating && *rating < data.RatingMax; });
  if (found == _table.end())
    return LogManager::LogWarning(LogTag::SuperBall,
                                  "Dynamic SuperBall is not active or no data found for Glicko rating: {0}", text);
  _data = *found;
  LogManager::LogInfo(LogTag::SuperBall, "Dynamic SuperBall is active with Glicko rating: {0}", text);
  _segmentationUpdated.End();  // the player keeps his row until there is another table
}

// Needs a row; the caller checks that. The result starts with the initial values and ratios of
// zero, and each early return leaves the rest at that.
DynamicSuperBallService::Values DynamicSuperBallService::CalculateValues(int streak, bool isEnabledNow) const {
  const DynamicSuperBallData& data = *_data;
  Values values{.MatchCount = float(data.InitialMatchCount),
                .TimeReduction = float(data.InitialTimeReduction),
                .SuperRocketPower = data.InitialSuperRocketPower};
  const bool isLesson = SuperBallService::Instance().ShouldShowGameplayTutorial();
  // The first level with the ball ignores the streak and takes its own ratios. During the lesson,
  // or when both ratios are zero, it is treated like any other level.
  if (isEnabledNow && !isLesson && (data.FirstLevelItemDecreaseRatio != 0 || data.FirstLevelTimeChangeRatio != 0)) {
    values.LevelDurationChangeRatio = data.FirstLevelTimeChangeRatio;
    values.ItemAdditionRatio = data.FirstLevelItemDecreaseRatio;
    return values;
  }
  const auto start = float(data.ConsecutiveWinStartCount), end = float(data.ConsecutiveWinEndCount);
  // Equal or reversed counts end here, so the mapping below never gets an empty range.
  if (float(streak) < start || start >= end) return values;
  const auto grown = [&](float from, float to) {
    // With the default row a streak of 20 lies halfway between 10 and 30, so both ratios become
    // -0.1. From 30 on they stay at -0.2.
    return MathUtils::MapValueClamped(float(streak), start, end, from, to);
  };
  values.MatchCount = grown(values.MatchCount, float(data.MatchCountEnd));
  values.TimeReduction = grown(values.TimeReduction, float(data.TimeReductionEnd));
  values.LevelDurationChangeRatio = grown(data.TimeChangeRatioStart, data.TimeChangeRatioEnd);
  values.ItemAdditionRatio = grown(data.ItemAdditionRatioStart, data.ItemAdditionRatioEnd);
  return values;
}

void DynamicSuperBallService::TryCalculateCurrentValues(int dynamicStreak, bool isEnabledNow) {
  if (!_data) return;
  _values = CalculateValues(dynamicStreak, isEnabledNow);
  LogManager::LogInfo(LogTag::SuperBall,
                      "Dynamic Super Ball Values: DynamicStreak: {0} MatchCount: {1}, TimeReduction: {2}, "
                      "SuperRocketPower: {3}, LevelDurationChangeRatio: {4}, ItemAdditionRatio: {5}",
                      dynamicStreak, _values->MatchCount, _values->TimeReduction, _values->SuperRocketPower,
                      _values->LevelDurationChangeRatio, _values->ItemAdditionRatio);
}

void DynamicSuperBallService::TryModifyNextLevel(int dynamicStreak, bool isEnabledNow) {
  constexpr int noExtraTime = -300;  // less than any ratio takes away, so that the ratio counts
  if (!_data) return;
  TryCalculateCurrentValues(dynamicStreak, isEnabledNow);
  // Both ratios are zero below the starting streak, for instance, and then the level is left
  // without a modification.
  if (_values->LevelDurationChangeRatio == 0 && _values->ItemAdditionRatio == 0) return;
  LevelModifierService::Instance().ConsumeLevelModificationData(
      InventoryService::Instance().CurrentLevel(), noExtraTime, LevelModifierReason::DynamicSuperBall,
      _values->LevelDurationChangeRatio, _values->ItemAdditionRatio, _data->MinLevelDuration, _data->MaxItemCount);
}

// A win adds one only if the offers used cost nothing; otherwise the cost is taken off and the win
// itself does not count. With a space reduction of 3, one such offer turns 12 into 9, and without
// offers 12 becomes 13. A cost of 5 on a streak of 2 gives 0, not -3.
int DynamicSuperBallService::UpdateDynamicStreak(int dynamicStreak) const {
  if (!_data) return dynamicStreak;
  const auto& offers = EgoService::Instance();
  const int cost = offers.SpaceOfferTrueUseCount() * _data->SpaceEgoReduction +
                   offers.TimeOfferTrueUseCount() * _data->TimeEgoReduction;
  const int streak = std::max(cost == 0 ? dynamicStreak + 1 : dynamicStreak - cost, 0);
  LogManager::LogInfo(LogTag::SuperBall, "Dynamic level streak after ego reductions: {0}", streak);
  return streak;
}

// The two parts do not depend on each other: the streak and the variant need an active ball, the
// values need a level that this service has changed.
Payload DynamicSuperBallService::GetAnalyticsData() const {
  Payload data;
  if (!_data) return data;
  const auto& ball = SuperBallService::Instance();
  if (ball.GetState() == SuperBallState::Active)
    data.Add("super_ball_consecutive_win_count", ball.DynamicStreak())
        .Add("dynamic_super_ball_ab_variant_id", _abTestVariantId);
  // Each reason has its own bit, so several can apply to one level: a reason with number 3 has the
  // mask 8, which is contained in 10 but not in 6.
  constexpr unsigned own = 1u << unsigned(LevelModifierReason::DynamicSuperBall);
  const auto change = LevelModificationDao::Instance().FindByPrimaryKey(InventoryService::Instance().CurrentLevel());
  if (_values && change && change->ModifierTypes & own)
    data.Add("dynamic_super_ball_state", Payload()
                                             .Add("time_change_ratio_for_level", _values->LevelDurationChangeRatio)
                                             .Add("item_decrease_ratio_for_level", _values->ItemAdditionRatio)
                                             .Add("match_count_for_level", _values->MatchCount)
                                             .Add("time_reduction_for_level", _values->TimeReduction));
  return data;
}
}  // namespace game
