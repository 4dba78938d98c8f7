// What live events send to analytics.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "HelmetRush/helmetRushParticipantMeta.pb.h"
#include "analytics/AnalyticsEventSender.h"
#include "analytics/events/HelmetRushRecords.h"
#include "analytics/events/ItemHuntRecords.h"
#include "analytics/events/JetpackRideRecords.h"
#include "analytics/events/MissionCenterRecords.h"
#include "analytics/events/RaceRecords.h"
#include "analytics/events/SpaceTripRecords.h"
#include "analytics/events/TreasureCaveRecords.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/files/Workers.h"
#include "foundation/data/ServerJson.h"
#include "protocol/Messages.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using namespace GameAnalytics;
using testing::ElementsAre;

struct EventRecords : testing::Test {
  EventRecords() { AnalyticsEventSender::Instance().Start(); }

  // "Name value text1 text2 text3" and the data, without the fields that all events have.
  std::vector<std::string> Lines() {
    Workers::Instance().WaitUntilIdle();
    std::vector<std::string> lines;
    for (const auto& event : DeskAnalyticsLibrary::Instance().Events()) {
      auto data = nlohmann::ordered_json::parse(event.Data.value_or("{}"));
      for (const char* key : {"aid", "device_id", "app_version", "shared_id", "app_instance_id", "af_id", "os", "att",
                              "online", "level_no", "level_info"})
        data.erase(key);
      lines.push_back(fmt::format("{} {} {} {} {} {}", event.Name, event.Value ? std::to_string(*event.Value) : "-",
                                  event.Text1.value_or("-"), event.Text2.value_or("-"), event.Text3.value_or("-"),
                                  data.dump()));
    }
    return lines;
  }
  ServiceWorld World;
  const FeatureVariantData Variant{"pros", 5};
  const std::vector<RewardData> Rewards{{InventoryType::Coin, 100}};
};

TEST_F(EventRecords, OfTheTreasureCave) {
  const TreasureCaveInfo cave{.EventId = 7,
                              .TryCount = 2,
                              .SegmentIndex = 1,
                              .CurrentStep = 3,
                              .Variant = Variant,
                              .CooldownDurationToJoin = 60,
                              .TotalStepCount = 7,
                              .RewardAmount = 10000,
                              .LevelMultipliers = {1, 2},
                              .WinnerCounts = {3},
                              .WinnerWeights = {4},
                              .ItemChangeRatios = {0.5f, 1}};
  SendTreasureCaveJoinChallengeData(cave);
  SendTreasureCaveResultData(cave);
  SendTreasureCaveDialogOpenData(cave, 0, true);
  SendTreasureCaveDialogOpenData({}, 4, false);
  const std::string info =
      R"({"treasure_cave_info":{"fail_cooldown_duration":60,"step_count":7,"level_difficulty_multipliers":"[1, 2]",)"
      R"("step_elimination_multipliers":"[]","winner_counts":"[3]","winner_weights":"[4]",)"
      R"("level_modification_ratios":"[0.5, 1]","level_modification_type":"WelcomeBack","reward_data":10000},)"
      R"("segment_name":"pros","ab_variant_id":5})";
  const auto lines = Lines();
  ASSERT_EQ(lines.size(), 4);
  EXPECT_EQ(lines[0], "TreasureCaveEnter - 7 2 1 " + info);
  EXPECT_EQ(lines[1], "TreasureCaveResult 3 7 2 1 " + info);
  EXPECT_EQ(lines[2], R"(TreasureCaveDialogOpen 3 7 0 1 {"segment_name":"pros","ab_variant_id":5})");
  EXPECT_THAT(lines[3], testing::StartsWith("TreasureCaveDialogOpen -1 0 4 0 {\"treasure_cave_info\""));
}

TEST_F(EventRecords, OfRaces) {
  RaceInfo race{.EventId = 7, .Variant = Variant, .Stage = 2, .TryCount = 1, .DurationInSeconds = 600};
  SendDiviVoriEnterData(race);
  race.Opponents = {{11, 4}, {12, 3}};
  race.Score = 5;
  race.Rank = 1;
  SendRiriDudaEnterData(race);
  SendRiriDudaDialogOpenData(race);
  SendDiviVoriDialogOpenData(race);
  SendRiriDudaClaimData(race, {});
  race.WinnerId = 11;
  SendDiviVoriClaimData(race, Rewards);
  const std::string variant = R"(,"segment_name":"pros","ab_variant_id":5})";
  EXPECT_THAT(
      Lines(),
      ElementsAre(R"(DiviVoriEnter - 7 2 1 {"mine_dash_info":{})" + variant,
                  R"(RiriDudaEnter - 7 2 1 {"star_race_info":{"duration":600,"opponent_ids":[11,12]})" + variant,
                  R"(RiriDudaDialogOpen - 7 2 1 {"star_race_info":{"collected_star_count":5,"current_rank":1,)"
                  R"("opponent_ids":[11,12],"opponents_star_counts":[4,3]})" +
                      variant,
                  R"(DiviVoriDialogOpen - 7 2 1 {"mine_dash_info":{"played_level_count":5,"current_rank":1,)"
                  R"("opponent_ids":[11,12],"opponents_level_counts":[4,3]})" +
                      variant,
                  R"(RiriDudaClaim - 7 2 1 {"rewards":[],"star_race_info":{"collected_star_count":5,"finish_rank":1,)"
                  R"("winner_id":-1,"opponent_ids":[11,12]})" +
                      variant,
                  R"(DiviVoriClaim - 7 2 1 {"rewards":[{"reward_type":"coin","reward_amount":100}],"mine_dash_info":)"
                  R"({"played_level_count":5,"finish_rank":1,"winner_id":11,"opponent_ids":[11,12]})" +
                      variant));
}

TEST_F(EventRecords, OfTheItemHunt) {
  pb::HelmetRushParticipantMeta participant;
  participant.set_userid(11);
  participant.set_isbot(true);
  ItemHuntInfo hunt{.EventId = 7, .GroupId = 70, .Rank = 3, .Variant = Variant, .TotalProgress = 90};
  SendItemHuntEnter({});
  hunt.BoostModes = {{10, 2, 60}, {20, 3, 90}};
  SendItemHuntEnter(hunt);
  SendItemHuntDialogOpen(hunt, "event_result");
  hunt.CurrentBoostMode = {10, 2, 60};
  hunt.IsBoostModeActive = true;
  hunt.BoostModeRemainingTime = 30;
  SendItemHuntBoostModeActivated(hunt);
  SendItemHuntResult(hunt, Rewards, std::vector{participant});
  const std::string variant = R"("segment_name":"pros","ab_variant_id":5,)";
  EXPECT_THAT(
      Lines(),
      ElementsAre(
          R"(ItemHuntEnter - -1 -1 -1 {"segment_name":"-1","ab_variant_id":-1,"boost_setup":{"boost_mode_enable":false}})",
          "ItemHuntEnter - 7 70 3 {" + variant +
              R"("boost_setup":{"boost_mode_enable":true,"steps":"0,1","loopType":"0","targets":"10,20",)"
              R"("multipliers":"2,3","durations":"60,90"}})",
          "ItemHuntDialogOpen - 7 70 3 {" + variant +
              R"("item_hunt_info":{"total_score_of_user":90,"boost_mode_active":false,"boost_mode_target":0,)"
              R"("boost_mode_progress":0,"boost_mode_multiplier":0,"boost_mode_timer":0,)"
              R"("remaining_boost_mode_time":null,"boost_step":0},"trigger_reason":"event_result"})",
          "ItemHuntBoostModeActivated - 7 70 3 {" + variant +
              R"("item_hunt_info":{"total_score_of_user":90,"boost_mode_active":true,"boost_mode_target":10,)"
              R"("boost_mode_progress":0,"boost_mode_multiplier":2,"boost_mode_timer":60,)"
              R"("remaining_boost_mode_time":30,"boost_step":0}})",
          R"(ItemHuntResult - 7 70 3 {"rewards":[{"reward_type":"coin","reward_amount":100}],)" + variant +
              R"("item_hunt_info":{"total_score_of_user":90,"boost_activation_count":0,"boosted_score":0,)"
              R"("boost_duration":0},"participants":[{"id":11,"isBot":true}]})"));
}

TEST_F(EventRecords, OfTheHelmetRush) {
  pb::HelmetRushParticipantMeta participant;
  participant.set_userid(11);
  SendHelmetRushEnterData(7, Variant, 70);
  SendHelmetRushClaimData(7, Variant, 70, 1, 40, Rewards, std::vector{participant});
  SendHelmetRushDialogOpenEvt(7, Variant, 70, 1, Rewards, HelmetRushMarathonInfo{5, 2, 3, 13, {10, 20}, 1});
  SendHelmetRushDialogOpenEvt(7, Variant, 70, 1, {}, HelmetRushMarathonInfo{.CurrentStep = 0, .Targets = {10}});
  SendHelmetRushDialogOpenEvt(0, {}, 0, 0, {}, {});
  const std::string variant = R"("segment_name":"pros","ab_variant_id":5})";
  EXPECT_THAT(Lines(),
              ElementsAre("HelmetRushEnter - 7 70 - {" + variant,
                          R"(HelmetRushClaim - 7 70 1 {"rewards":[{"reward_type":"coin","reward_amount":100}],)"
                          R"("helmet_rush_info":{"helmet_count":40},"participants":[{"id":11,"isBot":false}],)" +
                              variant,
                          R"(HelmetRushDialogOpen - 7 70 1 {"marathon_rewards":[{"reward_type":2,"amount":100}],)"
                          R"("helmet_rush_marathon_info":{"step_count":5,"step_of_user":2,"progress_at_step":3,)"
                          R"("total_score_of_user":13,"goal_at_step":20,"segment_of_user":1},)" +
                              variant,
                          testing::HasSubstr(R"("goal_at_step":-1)"),
                          R"(HelmetRushDialogOpen - 0 0 0 {"marathon_rewards":[],"helmet_rush_marathon_info":{},)"
                          R"("segment_name":"-1","ab_variant_id":-1})"));
}

TEST_F(EventRecords, OfTheSpaceTrip) {
  const SpaceTripInfo trip{7, 1, 2, 30, Variant, 50, 4};
  SendSpaceTripEnterData(trip, ServerJson::Parse(R"({"steps": [1], "balls": 3})"));
  SendSpaceTripDialogOpenData(trip);
  SendSpaceTripClaimData(trip, 3, 50, Rewards[0]);
  SendSpaceTripProgressData(trip, {2, 8, 3, 600, 12, 0.5f});
  const std::string variant = R"("segment_name":"pros","ab_variant_id":5)",
                    info = R"({"space_trip_info":{"stage_target_score":50,"ball_count":4},)" + variant;
  EXPECT_THAT(Lines(),
              ElementsAre(R"(SpaceTripEnter - 7 1 - {"space_trip_info":{"steps":[1],"balls":3},)" + variant + "}",
                          "SpaceTripDialogOpen - 7 2 30 " + info + "}",
                          "SpaceTripClaim - 7 3 50 " + info + R"(,"rewards":[{"reward_type":2,"amount":100}]})",
                          R"(SpaceTripProgress - 7 2 30 {"space_trip_info":{"user_selected_multiplier":2,)"
                          R"("num_bounces_on_bumpers":8,"bucket_multiplier":3,"total_score":600,"target_score":50,)"
                          R"("remaining_ball_count":4,"duration":12,"force":0.5}})"));
}

TEST_F(EventRecords, OfTheMissionCenter) {
  const MissionCenterInfo center{7, 1, "spring", Variant, {{8, 4, {5, 10}}}, {Rewards, {}}};
  SendMissionCenterDialogOpenData(center, true);
  SendMissionCenterMissionClaimData(center, true, 2, 8);
  SendMissionCenterChestClaimData(center, 0, 3, false);
  SendMissionCenterProgressData(center, 8, 3, 1, 4);
  SendMissionCenterFinishData(7);
  const std::string missions = R"("missions":[{"mission_type":8,"progress":4,"stage_requirements":[5,10]}],)",
                    segment = R"("mission_center_segment":1,"event_key":"spring",)",
                    variant = R"("segment_name":"pros","ab_variant_id":5})",
                    snapshot = R"({"mission_progress_snapshot":{)" + missions +
                               R"("chest_rewards":[[{"reward_type":"coin","reward_amount":100}],[]]},)" + segment +
                               variant;
  EXPECT_THAT(
      Lines(),
      ElementsAre("MissionCenterDialogOpen 0 7 - - " + snapshot, "MissionCenterMissionClaim 0 7 2 8 " + snapshot,
                  "MissionCenterChestClaim 1 7 1 3 " + snapshot,
                  "MissionCenterProgress - 7 8 - {" + segment + R"("mission_progress_info":{)" + missions +
                      R"("previous_progress":3,"new_progress":1,"total_progress":4},)" + variant,
                  "MissionCenterFinish - 7 - - {}"));
}

TEST_F(EventRecords, OfTheJetpackRide) {
  const JetpackRideInfo ride{7, 1, 12, 0, Variant, {{10, Rewards}}, false, true};
  SendJetpackRideEnterData(ride);
  SendJetpackRideProgressData(ride);
  SendJetpackRideClaimData(ride, Rewards, 0, 10);
  SendJetpackRideClaimAllData(ride, {});
  const std::string rewards = R"("rewards":[{"reward_type":2,"amount":100}])",
                    variant = R"("segment_name":"pros","ab_variant_id":5})";
  EXPECT_THAT(
      Lines(),
      ElementsAre(R"(JetpackRideEnter - 7 1 - {"jetpack_ride_info":[{"target":10,)" + rewards + "}]," + variant,
                  "JetpackRideProgress - 7 0 12 {" + variant,
                  R"(JetpackRideClaim - 7 0 10 {"jetpack_ride_info":{"is_forced":0,"is_claim_all":0,)"
                  R"("is_event_active":1,"users_current_checkpoint":0,"users_current_stage":12},)" +
                      rewards + "," + variant,
                  R"(JetpackRideClaim - 7 0 0 {"jetpack_ride_info":{"is_forced":0,"is_claim_all":1,)"
                  R"("is_event_active":1,"users_current_checkpoint":0,"users_current_stage":12},"rewards":[],)" +
                      variant));
}
}  // namespace
}  // namespace game
