/*
 * Reports that a super ball dialog was shown, with the kind of dialog, the progress towards the
 * ball and the settings in force.
 */
#include "superball/SuperBallAnalytics.h"

#include "abtest/services/SuperBallAbService.h"
#include "analytics/GameAnalytics.h"
#include "superball/SuperBallService.h"

namespace game {
void GameAnalytics::SendSuperBallDialogShownData(SuperBallDialogType dialogType) {
  // These are the settings from the A/B test service. Values that the dynamic super ball
  // calculates from the player's rating are not part of this report.
  const SuperBallData& data = SuperBallAbService::Instance().SuperBallData();
  // The second value counts down: it is the number of levels still missing, so if five were needed
  // and two were done, it would be 3.
  Send({.Name = "SuperBallDialogShown",
        .Text1 = int(dialogType),
        .Text2 = SuperBallService::LevelCountToActivate - SuperBallService::Instance().CurrentProgress(),
        .Data = JsonBaseData().Add("super_ball_info", Payload()
                                                          .Add("is_available", data.IsAvailable)
                                                          .Add("unlock_level", data.UnlockLevel)
                                                          .Add("unlock_view", data.ShouldShowUnlockView)
                                                          .Add("match_count", data.MatchCount)
                                                          .Add("time_reductions", data.TimeReductions)
                                                          .Add("super_power_rocket", data.SuperPowerRocket)
                                                          .Add("time_addition_ratio", data.TimeAdditionRatio))});
}
}  // namespace game
