/*
 * Builds the analytics records of the team chest. Apart from their few arguments, the senders read
 * everything from the services at the moment of the call, so a record shows the state that holds
 * then, and a call moved past a change of state reports other numbers. `Active` registers
 * functions instead of values for the same reason: the goal is looked up when it is asked for.
 */
#include "events/teamchest/TeamChestAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "analytics/RecordSources.h"
#include "events/teamchest/TeamChestEventService.h"
#include "foundation/logging/LogManager.h"
#include "social/teams/SocialService.h"

namespace game {
namespace {
TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}
// Without a current event this is an empty variant, so the senders need no check of their own.
FeatureVariantData Variant() {
  const auto* event = Chest().CurrentEventData();
  return event ? event->Variant() : FeatureVariantData();
}
std::vector<Payload> Chests() {
  std::vector<Payload> chests;
  // Segment() is dereferenced inside the loop only, so a chest count of 0 gives an empty list
  // without touching it.
  for (int i = 0; i < Chest().ChestCount(); ++i)
    chests.push_back(Payload()
                         .Add("target", Chest().Segment()->Targets()[size_t(i)])
                         .Add("rewards", RewardsByNumber(Chest().Segment()->ChestRewards(i))));
  return chests;
}
// An id of 0 or less is logged as an error but still returned, so the record is sent all the same.
// `event` serves the log message only.
int64_t TeamOf(const char* event) {
  const int64_t teamId = SocialService::Instance().TeamId();
  if (teamId <= 0) LogManager::LogError(LogTag::Analytics, "Team id used in {} is invalid!", event);
  return teamId;
}

// 0 means that no goal is being played. An event in another state than Playing also counts as
// none.
int PlayedGoal() {
  return Chest().State() == TeamChestState::Playing ? Chest().CurrentEventId() : 0;
}
void AddGoalInfo(Payload& info) {
  info.Add("starting_team_goal_item_amount", Chest().ItemCount())
      .Add("collected_team_goal_item_amount", Chest().GainedInLevel());
}
const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::TeamChest,
                                        .Key = "team_goal",
                                        .EventId = PlayedGoal,
                                        .AddToLevelEnd = AddGoalInfo}};
}  // namespace

void GameAnalytics::SendTeamChestEnterData() {
  Send({.Name = "TeamGoalEnter",
        .Text1 = Chest().CurrentEventId(),
        .Text2 = TeamOf("TeamGoalEnter"),
        .Text3 = Chest().SegmentIndex(),
        .Data = Variant().AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add("team_goal_info", Chests()))});
}
void GameAnalytics::SendTeamChestClaimData(int claim, bool isForced, const std::vector<RewardData>& rewards) {
  const Payload info = Payload()
                           .Add("trigger_reason", isForced ? "force_claim" : "self_claim")
                           .Add("rank", Chest().PlayerRank())
                           .Add("segment", Chest().SegmentIndex());
  // Claims are counted from 0 but sent from 1, so claim 0 goes out as 1. The team is the one that
  // the service names as contributed to. TeamOf is not used here, so the player's present team
  // plays no part and a missing one logs no error.
  Send({.Name = "TeamGoalClaim",
        .Text1 = Chest().CurrentEventId(),
        .Text2 = Chest().ContributedTeamId(),
        .Text3 = claim + 1,
        .Data = Variant().AddFeatureDataToJson(RewardClaimData(rewards).Add("team_goal_info", info))});
}
void GameAnalytics::SendTeamChestDialogOpenData(int rank) {
  // These numbers are sent as they are: -1, 0 and 1. Inserting or reordering names would change
  // the meaning of the records.
  enum Availability { ChangedTeam = -1, TeamCompletedEvent, Available };
  // The order of the tests decides: a restrained player is sent as -1 even if the team has reached
  // its goal, and 1 remains for those to whom neither applies.
  const Payload info = Payload()
                           .Add("personal_rank", rank)
                           .Add("personal_score", Chest().PlayerProgress())
                           .Add("team_score", Chest().TeamProgress())
                           .Add("team_segment", Chest().SegmentIndex())
                           .Add("availability_of_user", int(Chest().IsRestrained()    ? ChangedTeam
                                                            : Chest().IsGoalReached() ? TeamCompletedEvent
                                                                                      : Available));
  Send({.Name = "TeamGoalDialogOpen",
        .Text1 = Chest().CurrentEventId(),
        .Text2 = TeamOf("TeamGoalDialogOpen"),
        .Data = JsonBaseWithLevelInfoData()
                    .Add("team_goal_info", Chests())
                    .Add("event_info", info)
                    .Add("ab_variant_id", Variant().AbVariantId)});
}
}  // namespace game
