/*
 * Reads a test's segments, each a range of ratings with its own super ball numbers, and hands them
 * to DynamicSuperBallService together with the variant's id. Nothing is kept here: words that
 * stand for no test, and Reset, make that service go back to its default values.
 */
#include "abtest/services/DynamicSuperBallAbService.h"

#include "abtest/services/AbData.h"
#include "superball/DynamicSuperBallService.h"
#include "superball/SuperBallData.h"

namespace game {
static DynamicSuperBallData ReadSegment(const ServerJson& json) {
  const auto integer = [&](const char* key) { return json[key].Integer(); };
  const auto number = [&](const char* key) { return float(json[key].Number()); };
  // Values are copied without conversion. The keys with "item_decrease_ratio" fill the fields
  // named ItemAdditionRatio, with the sign they came with.
  const DynamicSuperBallData data{.RatingMin = number("min_glicko_rating"),
                                  .RatingMax = number("max_glicko_rating"),
                                  .SpaceEgoReduction = integer("space_ego_reduction"),
                                  .TimeEgoReduction = integer("time_ego_reduction"),
                                  .MinLevelDuration = integer("min_level_duration"),
                                  .MaxItemCount = integer("max_item_count"),
                                  .InitialMatchCount = integer("match_count"),
                                  .InitialTimeReduction = integer("time_reduction"),
                                  .InitialSuperRocketPower = integer("super_rocket_power"),
                                  .FirstLevelItemDecreaseRatio = number("first_level_item_decrease_ratio"),
                                  .FirstLevelTimeChangeRatio = number("first_level_time_change_ratio"),
                                  .ConsecutiveWinStartCount = integer("consecutive_win_start_count"),
                                  .ConsecutiveWinEndCount = integer("consecutive_win_end_count"),
                                  .ItemAdditionRatioStart = number("item_decrease_ratio_start"),
                                  .ItemAdditionRatioEnd = number("item_decrease_ratio_end"),
                                  .TimeChangeRatioStart = number("time_change_ratio_start"),
                                  .TimeChangeRatioEnd = number("time_change_ratio_end"),
                                  .MatchCountEnd = integer("match_count_end"),
                                  .TimeReductionEnd = integer("time_reduction_end")};
  // The end values are checked only if the ball changes over a run of wins. With a start of 2 and
  // an end of 5, MatchCountEnd must be usable too; with 3 and 3 it is not looked at. A segment has
  // a single rocket power, so both checks use the initial one.
  const bool grows = data.ConsecutiveWinStartCount < data.ConsecutiveWinEndCount;
  if (!SuperBallData::AreNumbersUsable(data.InitialMatchCount, data.InitialSuperRocketPower) ||
      (grows && !SuperBallData::AreNumbersUsable(data.MatchCountEnd, data.InitialSuperRocketPower)))
    throw std::runtime_error("a ball that cannot be charged, or strikes nothing");
  return data;
}

void DynamicSuperBallAbService::Initialize(const std::string& data, const std::string& variantId) {
  if (IsOneOf(data, {"", "control", "not-available", "off"})) return Reset();
  DynamicSuperBallService::Table table;
  const ServerJson json = ParseAbData(data);
  // The table is built in full before it is handed over. One bad segment throws out of the loop,
  // and the service keeps the values it had.
  for (const ServerJson& segment : json["segments"].Elements()) table.push_back(ReadSegment(segment));
  DynamicSuperBallService::Instance().Initialize(std::move(table), variantId);
}
void DynamicSuperBallAbService::Reset() {
  DynamicSuperBallService::Instance().InitializeWithDefaultValues();
}
}  // namespace game
