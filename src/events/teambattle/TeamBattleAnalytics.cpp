#include "events/teambattle/TeamBattleAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "analytics/RecordSources.h"
#include "social/teams/SocialService.h"

namespace game {
namespace {
TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}
FeatureVariantData Variant() {
  const auto* event = Battle().CurrentEventData();
  return event ? event->Variant() : FeatureVariantData();
}
int StepCount() {
  return Battle().Road() ? Battle().Road()->StepCount() : 0;
}
// Reports have -1 for no rank.
int Known(int rank) {
  return rank > 0 ? rank : -1;
}
Payload Segment() {
  std::vector<Payload> steps, overrides;
  if (const auto* road = Battle().Road()) {
    for (const StepRewardData& step : road->Steps())
      steps.push_back(Payload().Add("target", step.Target).Add("rewards", RewardsForAnalytics(step.Rewards)));
    for (const auto& each : road->Overrides())
      overrides.push_back(Payload()
                              .Add("condition_type", int(each.ConditionType))
                              .Add("target_step", each.TargetIndex + 1)
                              .Add("rewards", RewardsByNumber(each.Rewards)));
  }
  return Payload()
      .Add("segment_of_user", Battle().SegmentIndex())
      .Add("personal_reward_segments", Payload().Add("steps", steps).Add("conditional_rewards", overrides));
}
AnalyticsEvent Record(const char* name, const Payload& info) {
  return {.Name = name,
          .Text1 = Battle().CurrentEventId(),
          .Text2 = SocialService::Instance().TeamId(),
          .Data = Variant().AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add("team_battle_info", info))};
}

int PlayedBattle() {
  return Battle().State() == TeamBattleState::Playing ? Battle().CurrentEventId() : 0;
}
void AddStartInfo(Payload& info) {
  info.Add("starting_pie_amount", Battle().ItemCount());
}
void AddEndInfo(Payload& info) {
  info.Add("starting_pie_amount", Battle().ItemCount())
      .Add("collected_pie_amount", Battle().GainedInLevel())
      .Add("team_battle_user_total_score", Battle().UserProgress())
      .Add("team_battle_active_step", Battle().CompletedSteps() + 1);
}
const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::TeamBattle,
                                        .Key = "team_battle",
                                        .EventId = PlayedBattle,
                                        .AddToLevelStart = AddStartInfo,
                                        .AddToLevelEnd = AddEndInfo}};
}  // namespace

void GameAnalytics::SendTeamBattleEnterData(bool isFirst) {
  AnalyticsEvent event = Record("TeamBattleEnter", Segment());
  event.Text3 = isFirst;
  Send(std::move(event));
}
void GameAnalytics::SendTeamBattleDialogOpenData(TeamBattleDialog dialog) {
  const auto* road = Battle().Road();
  const bool isTold =
      dialog != TeamBattleDialog::Join && road;  // before the player has joined there is nothing to tell
  const int step = isTold ? road->PlaceOf(Battle().UserProgress()).Step : -1;
  AnalyticsEvent event =
      Record("TeamBattleDialogOpen",
             Payload()
                 .Add("segment_of_user", Battle().SegmentIndex())
                 .Add("step_count", isTold ? StepCount() : -1)
                 .Add("step_of_user", step)
                 .Add("progress_at_step", isTold ? Battle().UserProgress() - road->ProgressOf(step) : -1)
                 .Add("total_score_of_user", isTold ? Battle().UserProgress() : -1)
                 .Add("goal_at_step", isTold ? road->Steps()[size_t(step)].Target : -1)
                 .Add("claimable_personal_rewards",
                      RewardsForAnalytics(isTold ? Battle().StepRewards() : std::vector<RewardData>())));
  event.Value = int(dialog);
  Send(std::move(event));
}
void GameAnalytics::SendTeamBattleClaimData(const std::string& matchId, const std::vector<RewardData>& stepRewards,
                                            const TeamBattleEventService::RankPrizes& ranks) {
  Payload info = Payload()
                     .Add("step_count", StepCount())
                     .Add("step_of_user", Battle().CompletedSteps())
                     .Add("total_score_of_user", Battle().UserProgress())
                     .Add("team_rank", Known(Battle().TeamRank()))
                     .Add("personal_rank", Known(Battle().PlayerRank()));
  if (!stepRewards.empty())
    info.Add("personal_rewards_claim", RewardsForAnalytics(stepRewards));
  else
    info.Add("team_rank_reward_claim", RewardsForAnalytics(ranks.ForTeam))
        .Add("personal_rank_reward_claim", RewardsForAnalytics(ranks.ForPlayer));
  AnalyticsEvent event = Record("TeamBattleClaim", info);
  event.Text3 = matchId;
  Send(std::move(event));
}
}  // namespace game
