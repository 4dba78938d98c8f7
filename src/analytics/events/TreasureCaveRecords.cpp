#include "analytics/events/TreasureCaveRecords.h"

#include "analytics/GameAnalytics.h"
#include "foundation/texts/TextForm.h"

namespace game {
static Payload TreasureCaveInfoData(const TreasureCaveInfo& cave) {
  return cave.Variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add(
      "treasure_cave_info", Payload()
                                .Add("fail_cooldown_duration", cave.CooldownDurationToJoin)
                                .Add("step_count", cave.TotalStepCount)
                                .Add("level_difficulty_multipliers", TextOf(cave.LevelMultipliers))
                                .Add("step_elimination_multipliers", TextOf(cave.StepEliminationMultipliers))
                                .Add("winner_counts", TextOf(cave.WinnerCounts))
                                .Add("winner_weights", TextOf(cave.WinnerWeights))
                                .Add("level_modification_ratios", TextOf(cave.ItemChangeRatios))
                                .Add("level_modification_type", cave.IsPostPurchase ? "PostPurchase" : "WelcomeBack")
                                .Add("reward_data", cave.RewardAmount)));
}

void GameAnalytics::SendTreasureCaveJoinChallengeData(const TreasureCaveInfo& cave) {
  Send({.Name = "TreasureCaveEnter",
        .Text1 = cave.EventId,
        .Text2 = cave.TryCount,
        .Text3 = cave.SegmentIndex,
        .Data = TreasureCaveInfoData(cave)});
}
void GameAnalytics::SendTreasureCaveResultData(const TreasureCaveInfo& cave) {
  Send({.Name = "TreasureCaveResult",
        .Value = cave.CurrentStep,
        .Text1 = cave.EventId,
        .Text2 = cave.TryCount,
        .Text3 = cave.SegmentIndex,
        .Data = TreasureCaveInfoData(cave)});
}
void GameAnalytics::SendTreasureCaveDialogOpenData(const TreasureCaveInfo& cave, int dialogType,
                                                   bool isOpenedFromHome) {
  Send({.Name = "TreasureCaveDialogOpen",
        .Value = cave.CurrentStep,
        .Text1 = cave.EventId,
        .Text2 = dialogType,
        .Text3 = isOpenedFromHome,
        .Data = dialogType == 0 ? FeatureDataWithLevelInfo(cave.Variant) : TreasureCaveInfoData(cave)});
}
}  // namespace game
