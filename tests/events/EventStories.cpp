#include "tests/events/EventStories.h"

#include <HelmetRush/helmetRushParticipantMeta.pb.h>
#include <ItemHunt/itemHuntParticipantMeta.pb.h>
#include <messageTypes.pb.h>

#include "database/dao/UserPropertiesDao.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/jetpackride/JetpackRideEventService.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "modes/merge/MergeEventService.h"
#include "player/PaidClaims.h"
#include "player/TimeService.h"
#include "shop/pass/RivetPassEventService.h"

namespace game {
namespace {
TreasureCaveEventService& Cave() {
  return TreasureCaveEventService::Instance();
}
RiriDudaEventService& Stars() {
  return RiriDudaEventService::Instance();
}
DuckRaceEventService& Ducks() {
  return DuckRaceEventService::Instance();
}
HelmetRushEventService& Rush() {
  return HelmetRushEventService::Instance();
}
ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}
JetpackRideEventService& Ride() {
  return JetpackRideEventService::Instance();
}
MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}
SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}
RivetPassEventService& Pass() {
  return RivetPassEventService::Instance();
}
TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}
TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}
MergeEventService& Merge() {
  return MergeEventService::Instance();
}

constexpr int RoadSteps = 6;  // of the roads in events that pay another prize as well

int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
std::string Prize(int number) {
  return fmt::format(R"([{{"reward_type": 2, "amount": {}}}])", EventStory::Coins(number));
}
// "a, b, c": the texts of the numbers from 0 to `count` - 1.
std::string List(int count, const std::function<std::string(int)>& text) {
  std::string list;
  for (int i = 0; i < count; ++i) list += (i ? ", " : "") + text(i);
  return list;
}
std::string Look(const ProfileViewModel& profile) {
  return fmt::format("{}/{}/{} ", profile.AvatarId, profile.FrameId, profile.BadgeId);
}

// Answers with the status `notJoined` to a player who has not joined, and with 0 to all others.
EventStory::Reply Tell(int notJoined) {
  return [=](Json& player, const Json&) { return player.empty() ? notJoined : 0; };
}
EventStory::Reply Take(int notJoined) {
  return [=](Json& player, const Json& asked) {
    if (player.empty()) return notJoined;
    player.update(asked);
    return 0;
  };
}
EventStory::Reply Join(Json first, int isNew = 0, int isKnown = 0) {
  return [=](Json& player, const Json&) {
    if (!player.empty()) return isKnown;
    player = first;
    return isNew;
  };
}

EventStory TreasureCave() {
  const auto enter = [](Json& player, const Json&) {
    if (player.empty()) return 1;
    if (player["isOnChallenge"] == true || player["isEventWon"] == true) return 0;
    player.erase("opponentData");
    player.update({{"isOnChallenge", true},
                   {"tryCount", player["tryCount"].get<int>() + 1},
                   {"challengeEndTime", Now() + 7200},
                   {"levelWinStreak", 0},
                   {"currentStep", 0}});
    return 0;
  };
  const auto tap = [](auto&) {
    if (Cave().CanJoinChallenge()) {
      Cave().OnAnyEventDialogShown();
      Cave().JoinChallenge({}, {});
    }
    Cave().TryFinishChallenge();
  };
  const auto addPrizes = [](auto& prizes, bool) {
    const auto meta = TreasureCaveMetaDao::Instance().GetMetaEntity(41);
    if (Cave().IsChallengeWon() || (meta && meta->IsEventWon)) prizes.insert(0);
  };
  const auto rivals = [] {
    std::string all;
    if (Cave().IsPlaying())
      for (const auto& bot : Cave().GetBots()) all += Look(bot);
    return all;
  };
  return {
      .Name = "TreasureCave",
      .Type = EventType::TreasureCave,
      .Data = fmt::format(R"({{"cooldown_duration": 1, "step_count": 3, "level_difficulty_multipliers": [1,2,3,4,5,6],
         "step_elimination_multipliers": [1,1,1], "reward_data": {{"reward_type": 2, "amount": {}}},
         "segments": [{{"winners_count_weights": [{{"winner_count": 0, "winner_weight": 1}}]}}]}})",
                          EventStory::Coins(0)),
      .Server = {{pb::JOIN_TREASURE_CAVE_MSG, "JoinTreasureCave",
                  Join({{"tryCount", 0}, {"isWaitingForTutorial", true}})},
                 {pb::GET_TREASURE_CAVE_INFO_MSG, "GetTreasureCaveInfo", Tell(1)},
                 {pb::JOIN_TREASURE_CAVE_CHALLENGE_MSG, "JoinTreasureCaveChallenge", enter},
                 {pb::SET_TREASURE_CAVE_MSG, "SetTreasureCave", Take(1)}},
      .Tap = tap,
      .AddPrizes = addPrizes,
      .PaysAtOnce = true,
      .Rivals = rivals};
}

EventStory StarRace() {
  const auto begin = [](Json& player, const Json& asked) {
    if (player.empty()) return 1;
    if (player["isStageFinished"] != true || asked["tryCount"] <= player["tryCount"]) return 2;  // it has begun already
    player.update(asked);
    player.update({{"isStageFinished", false}, {"progress", 0}});
    player["opponents"]["opponents"] = {{{"id", 7}, {"intervals", {60}}, {"scores", {2}}},
                                        {{"id", 8}, {"nickname", "Bo"}}};
    return 0;
  };
  const auto store = [](Json& player, const Json& asked) {
    if (player.empty()) return 1;
    if (asked["tryCount"] != player["tryCount"] || player["isStageFinished"] == true) return 0;
    player.update(asked);
    return 0;
  };
  const auto stage = [](int i) {
    return fmt::format(R"({{"duration_mins": 5, "reward": {{"chest_rewards": {}}}}})", Prize(i));
  };
  const auto tap = [](auto&) {
    Stars().SetTutorialAsShown();
    Stars().SendJoinStage();
    Stars().TryFinishStage(true);
    Stars().TryFinishStage(false);
  };
  const auto addPrizes = [](auto& prizes, bool) {
    if (Stars().GetState() == RiriDudaEventState::StageWon) prizes.insert(Stars().CurrentMeta()->WinCount);
  };
  const auto rivals = [] {
    std::map<int, std::string> all;
    if (Stars().GetState() == RiriDudaEventState::PlayingStage)
      for (const auto& each : Stars().Standings())
        if (!each.IsPlayer) all[each.Id] = each.Nickname + Look(each.Profile);
    return all.empty() ? "" : testing::PrintToString(all);
  };
  return {.Name = "StarRace",
          .Type = EventType::RiriDuda,
          .Data = fmt::format(R"({{"stage_data": [{}]}})", List(5, stage)),
          .Server = {{pb::GET_STAR_RACE_INFO_MSG, "GetRiriDudaInfo", Tell(1)},
                     {pb::JOIN_STAR_RACE_MSG, "JoinRiriDuda",
                      Join({{"tryCount", 0}, {"isStageFinished", true}, {"isWaitingForTutorial", true}}, 1, 2)},
                     {pb::JOIN_STAR_RACE_STAGE_MSG, "JoinRiriDudaStage", begin},
                     {pb::SET_STAR_RACE_STATE_MSG, "SetRiriDudaState", store}},
          .Tap = tap,
          .AddPrizes = addPrizes,
          .Rivals = rivals};
}

EventStory DuckRace() {
  const auto begin = [](Json& player, const Json& asked) {
    if (player["state"] == 1) return 0;
    player.update({{"tryCount", player.value("tryCount", 0) + 1},
                   {"state", 1},
                   {"startLevel", asked["startLevel"]},
                   {"progress", 0},
                   {"startTime", Now()},
                   {"endTime", Now() + 7200}});
    const Json rival = {{"id", 7}, {"interval", Json(std::vector(10, 1200))}};
    player["opponents"]["opponents"] = {rival, {{"id", 8}, {"nickname", "Bo"}, {"interval", {60}}}};
    return 0;
  };
  const auto store = [](Json& player, const Json& asked) {
    if (player["state"] != 1) return 1;  // he has claimed it before; this event has no status for a refusal
    const int state = asked["state"], wins = player.value("winCount", 0) + (state == 3);
    player.update({{"winCount", wins}, {"stage", std::min(wins, 2)}, {"progress", asked["progress"]}});
    if (state == 3 || state == 4) player["state"] = 0;
    return 0;
  };
  const auto tell = [](Json& player, const Json&) {
    if (player.empty()) player["state"] = 0;
    return 0;
  };
  const auto stage = [](int i) { return fmt::format(R"({{"level_count": 2, "rewards": {}}})", Prize(i)); };
  const auto tap = [](auto&) {
    Ducks().TryJoinEvent({});
    if (Ducks().GetState() == DuckRaceServiceState::WaitingForClaim) Ducks().SendClaim({});
  };
  const auto addPrizes = [](auto& prizes, bool) {
    if (Ducks().DidPlayerWin()) prizes.insert(Ducks().CurrentMeta()->WinCount);
  };
  const auto rivals = [] {
    std::string all;
    if (Ducks().GetState() == DuckRaceServiceState::Playing)
      for (const auto& each : Ducks().Opponents().All()) all += each.Nickname + Look(each.Profile);
    return all;
  };
  return {.Name = "DuckRace",
          .Type = EventType::DuckRace,
          .Data = fmt::format(R"({{"max_possible_step": 10, "stages": [{}]}})", List(8, stage)),
          .Server = {{pb::DUCK_RACE_INFO_MSG, "DuckRaceInfo", tell},
                     {pb::JOIN_DUCK_RACE_MSG, "JoinDuckRace", begin},
                     {pb::SET_DUCK_RACE_STATE_MSG, "SetDuckRaceState", store}},
          .Tap = tap,
          .AddPrizes = addPrizes,
          .Rivals = rivals};
}

// Pays the steps of the road, and the first rank.
EventStory HelmetRush() {
  const auto store = [](Json& player, const Json& asked) {
    if (player.empty()) return 2;
    const bool isFirst = player["progress"] == 0 && asked["progress"] > 0;
    Json news = asked;
    if (Rush().RemainingTime() <= 0) news.erase("progress");  // too late
    player.update(news);
    player.update({{"rank", 1}, {"groupId", 9}});
    return isFirst ? 1 : 0;
  };
  const auto tell = [](Json& player, const Json&) {
    if (player.empty()) return 1;
    player["participants"] = {{{"userId", 57}, {"progress", player["progress"]}}};
    return 0;
  };
  const auto step = [](int i) { return fmt::format(R"({{"target": 3, "rewards": {}}})", Prize(i)); };
  const auto tap = [](auto&) {
    if (Rush().IsPlaying()) Rush().OnInfoDialogShown({});
    if (Rush().State() != HelmetRushEventState::WaitingForClaim) return;
    const Callback<> claim{&Rush(), [] { Rush().ClaimRank({}, {}, {}); }};
    if (!Rush().TryClaimSteps(claim, {})) claim();
  };
  const auto addPrizes = [](auto& prizes, bool isServerSound) {
    const auto meta = Rush().CurrentMeta();
    if (!Rush().Marathon() || !meta->IsJoinedToChallenge) return;
    // An unsound server may grant steps, and forget the helmets that they took.
    const int helmets = isServerSound ? meta->LastSyncedProgress : meta->HelmetProgress;
    for (int i = 0; i < Rush().Marathon()->CompletedSteps(helmets); ++i) prizes.insert(i);
    if (Rush().RemainingTime() <= 0) prizes.insert(RoadSteps);
  };
  return {.Name = "HelmetRush",
          .Type = EventType::HelmetRush,
          .Data = fmt::format(
              R"({{"is_marathon_active": true, "segments": [{{"steps": [{}]}}], "rank_rewards": [{{"rewards": {}}}]}})",
              List(RoadSteps, step), Prize(RoadSteps)),
          .Server = {{pb::JOIN_HELMET_RUSH_MSG, "JoinHelmetRush", Join({{"progress", 0}, {"isMarathonActive", true}})},
                     {pb::GET_HELMET_RUSH_INFO_MSG, "GetHelmetRushInfo", tell},
                     {pb::SET_HELMET_RUSH_STATE_MSG, "SetHelmetRushState", store}},
          .Tap = tap,
          .AddPrizes = addPrizes};
}

EventStory ItemHunt() {
  const auto tell = [](Json& player, const Json&) {
    if (player.empty()) return 1;
    player["participants"] = {{{"userId", 57}, {"progress", player["boostedProgress"]}}};
    return 0;
  };
  const auto set = [](const char* field) {
    return [field](Json& player, const Json&) {
      if (player.empty()) return 1;
      player[field] = true;
      return 0;
    };
  };
  const auto tap = [](auto&) {
    Hunt().SetTutorialAsShown();
    const Callback<const ItemHuntEventService::Participants&> claim{&Hunt(),
                                                                    [](const auto&) { Hunt().ClaimRank({}, {}); }};
    if (Hunt().State() == ItemHuntState::WaitingForClaim) Hunt().GetParticipants(claim, {});
  };
  const auto addPrizes = [](auto& prizes, bool) {
    if (Hunt().State() == ItemHuntState::WaitingForClaim) prizes.insert(0);
  };
  return {.Name = "ItemHunt",
          .Type = EventType::ItemHunt,
          .Data = fmt::format(R"({{"variant_data": {{"is_enabled": true, "unlock_level": 26, "last_join_duration": 3600,
                              "rank_rewards": [{}]}}}})",
                              Prize(0)),
          .Server = {{pb::JOIN_ITEM_HUNT_MSG, "JoinItemHunt", Join({{"boostedProgress", 0}})},
                     {pb::JOIN_ITEM_HUNT_CHALLENGE_MSG, "JoinItemHuntChallenge", set("isJoinedToChallenge")},
                     {pb::GET_ITEM_HUNT_INFO_MSG, "GetItemHuntInfo", tell},
                     {pb::SET_ITEM_HUNT_STATE_MSG, "SetItemHuntState", Take(1)},
                     {pb::CLAIM_ITEM_HUNT_MSG, "ClaimItemHunt", set("isFinished")}},
          .Tap = tap,
          .AddPrizes = addPrizes};
}

EventStory JetpackRide() {
  constexpr int checkpoints = JetpackRideUtils::CheckpointCount;
  const auto tell = [](Json& player, const Json&) {
    if (!player.empty()) return 1;
    player["progress"] = 0;
    return 0;
  };
  const auto checkpoint = [](int i) {
    return fmt::format(R"({{"target": {}, "rewards": {}}})", i % 2 + 1, i < 9 ? Prize(i) : "[]");
  };
  const auto tap = [](auto& random) {
    if (random() % 4 && !Ride().ShouldForceClaim())
      Ride().ClaimCheckpoint(int(random() % checkpoints));
    else
      Ride().ClaimAllRewards();
  };
  const auto addPrizes = [](auto& prizes, bool) {
    for (int i = 0; i <= std::min(Ride().GetClosestPassedCheckpoint(), 8); ++i) prizes.insert(i);
  };
  return {.Name = "JetpackRide",
          .Type = EventType::JetpackRide,
          .Data = fmt::format(R"({{"segments": [[{}]]}})", List(checkpoints, checkpoint)),
          .Server = {{pb::GET_JETPACK_RIDE_INFO_MSG, "GetJetpackRideInfo", tell},
                     {pb::SET_JETPACK_RIDE_STATE_MSG, "SetJetpackRideState", Take(1)}},
          .Tap = tap,
          .AddPrizes = addPrizes,
          .PaysAtOnce = true};
}

EventStory MissionCenter() {
  const auto tap = [](auto& random) {
    if (Center().ShouldForceClaim()) {
      Center().ClaimAll();
      return;
    }
    const int stage = std::min(Center().Stages().CurrentStage(), MaxMissionStage);
    for (const auto type : {MissionType::WinLevels, MissionType::CollectStars})
      if (random() % 3) Center().ClaimMission(type, stage);
    Center().ClaimChest(int(random() % MissionStageCount));
  };
  const auto addPrizes = [](auto& prizes, bool) {
    for (int i = 0; i < Center().Stages().CapableStage(); ++i) prizes.insert(i);
  };
  return {.Name = "MissionCenter",
          .Type = EventType::MissionCenter,
          .Data = fmt::format(R"({{"event_key": "a", "segments": [{{"missions": [
              {{"mission_type": 8, "stage_requirements": [1, 2, 4, 6, 9]}},
              {{"mission_type": 10, "stage_requirements": [2, 5, 9, 14, 20]}}], "chest_rewards": [{}]}}]}})",
                              List(MissionStageCount, Prize)),
          .Server = {{pb::GET_MISSION_CENTER_INFO_MSG, "GetMissionCenterInfo", Tell(1)},
                     {pb::JOIN_MISSION_CENTER_MSG, "JoinMissionCenter", Join({{"isFirstEventConsumed", true}})},
                     {pb::SET_MISSION_CENTER_STATE_MSG, "SetMissionCenterState", Take(1)}},
          .Tap = tap,
          .AddPrizes = addPrizes,
          .PaysAtOnce = true};
}

// The last prize is for the balls that are left: he always keeps one.
EventStory SpaceTrip() {
  const auto step = [](int i) { return fmt::format(R"({{"target": {}, "rewards": {}}})", 40 + 20 * i, Prize(i)); };
  const std::string extra = fmt::format(R"([{{"min_ball_count": 0, "rewards": {}}}])", Prize(RoadSteps));
  const auto tap = [](auto& random) {
    const auto state = Trip().GetState();
    if (state == SpaceTripEventState::FinishedWithExtraBall) Trip().ClaimExtraBallReward();
    if (state != SpaceTripEventState::Playing || Trip().CurrentBallCount() < 2) return;
    Trip().SetBallCount(Trip().CurrentBallCount() - 1);
    if (random() % 8) Trip().SetTotalProgressAndClaimSteps(Trip().CurrentTotalProgress() + int(random() % 90));
  };
  const auto addPrizes = [](auto& prizes, bool) {
    for (int i = 0; i < Trip().LastClaimedStep(); ++i) prizes.insert(i);
    const auto meta = Trip().CurrentMeta();
    if (Trip().GetState() == SpaceTripEventState::FinishedWithExtraBall || (meta && meta->IsExtraBallRewardClaimed))
      prizes.insert(RoadSteps);
  };
  return {
      .Name = "SpaceTrip",
      .Type = EventType::SpaceTrip,
      .Data = fmt::format(
          R"({{"segments": [{{"steps": [{}], "extra_ball_rewards": {{"time_finished": {}, "steps_finished": {}}}}}]}})",
          List(RoadSteps, step), extra, extra),
      .Server = {{pb::GET_SPACE_TRIP_INFO_MSG, "GetSpaceTripInfo", Tell(2)},
                 {pb::JOIN_SPACE_TRIP_MSG, "JoinSpaceTrip", Join({{"ballCount", 5}}, 1, 2)},
                 {pb::SET_SPACE_TRIP_STATE_MSG, "SetSpaceTripState", Take(1)}},
      .Tap = tap,
      .AddPrizes = addPrizes,
      .PaysAtOnce = true};
}
// The steps of the main tree pay, and so does the last item. The gifts hold lives.
EventStory MergeEvent() {
  const auto item = [](int i) {
    return fmt::format(R"({{"item_id": {}, "scatters": [{}]}})", 101 + i, i == 1 ? 4010 : 3010);
  };
  const auto tap = [](auto& random) {
    Merge().OnJoinDialogShown();
    Merge().FinishEvent();
    if (!Merge().CurrentMeta()) return;
    for (int moves = int(random() % 8); moves > 0; --moves) {
      const auto& cells = MergeBoard::AllCells();
      const auto any = [&] { return cells[random() % cells.size()]; };
      const auto pairs = Merge().Board().Hints();
      Merge().Generate({});
      Merge().Claim(any());
      Merge().ThrowWaiting({});
      if (!pairs.empty()) Merge().Drop(pairs[0].first, pairs[0].second, {});
      Merge().Drop(any(), any(), {});
    }
  };
  const auto addPrizes = [](auto& prizes, bool) {
    const int stage = int(PaidClaims("merge", 41).Kept());
    for (int step = 0; step < stage; ++step) prizes.insert(step);
    if (stage == RoadSteps) prizes.insert(RoadSteps);
  };
  return {.Name = "Merge",
          .Type = EventType::Merge,
          .Data = fmt::format(
              R"({{"variant_data": {{"unlock_level": 1, "initial_energy": 9,
            "main_tree": {{"tree_id": 1, "items": [{}]}},
            "rewarded_item_trees": [
              {{"tree_id": 3, "tree_type": 3, "items": [{{"item_id": 301, "rewards": [{{"reward_type": 3000, "amount": 2}}]}}]}},
              {{"tree_id": 4, "tree_type": 4, "items": [{{"item_id": 401, "rewards": [{{"reward_type": 30, "amount": 60}}]}}]}}],
            "marathon_rewards": [{}], "grand_prize_rewards": {}, "initial_board_data": ["101;2;0;0;", "301;0;0;0;"],
            "generators": [{{"generator_id": 1, "thresholds": [{{"threshold": 9, "items": [{{"item_id": 1010, "weight": 1}}]}}]}}]}},
          "energy_conversions": []}})",
              List(RoadSteps, item), List(RoadSteps, Prize), Prize(RoadSteps)),
          .Server = {{pb::GET_MERGE_INFO_MSG, "GetMergeInfo", Tell(1)},
                     {pb::JOIN_MERGE_MSG, "JoinMerge", Join({{"energyCount", 0}}, 0, 2)},
                     {pb::SET_MERGE_STATE_MSG, "SetMergeState", Take(1)}},
          .Tap = tap,
          .AddPrizes = addPrizes,
          .PaysAtOnce = true,
          .CanLookBack = true};
}
// The prizes of the free path come first, then those of the premium path, which the player buys now and then. The first
// step of the premium path pays nothing.
EventStory SeasonPass() {
  constexpr int steps = 5;
  const auto path = [](int first) {
    return List(steps, [first](int i) { return fmt::format(R"({{"rewards": {}}})", Prize(i + first)); });
  };
  const auto tap = [](auto& random) {
    if (Pass().CurrentEventId() != 41) return;  // the next pass has rewards as well
    Pass().TryJoinPass();
    Pass().OnInfoDialogExplained();
    if (random() % 40 == 0 && Pass().RemainingTime() > 0) Pass().ActivatePremiumPass();
    Pass().ClaimReward(PassPathType(random() % 2), int(random() % steps));
    Pass().FinishPass();
  };
  const auto addPrizes = [](auto& prizes, bool) {
    const auto record = RivetPassMetaDao::Instance().GetMetaEntity(41);
    const auto pass = RivetPassEventDao::Instance().FindByPrimaryKey(41);
    if (!record || !pass) return;
    const int reached = pass->Data.As<RivetPassData>().PlaceOf(record->TotalProgress).Step;
    for (int i = 0; i < reached; ++i) {
      prizes.insert(i);
      if (record->IsPremium && i > 0) prizes.insert(steps - 1 + i);
    }
  };
  return {.Name = "SeasonPass",
          .Type = EventType::RivetPass,
          .Data = fmt::format(R"({{"targets": [0, 4, 6, 9, 12], "free_rewards": [{}], "pass_rewards": [{}]}})", path(0),
                              path(steps - 1)),
          .Server = {{pb::GET_PASS_STATE_MSG, "GetPassState", Tell(1)},
                     {pb::JOIN_PASS_MSG, "JoinPass", Join({{"progress", 0}}, 1, 2)},
                     {pb::SET_PASS_STATE_MSG, "SetPassState", Take(1)}},
          .Tap = tap,
          .AddPrizes = addPrizes,
          .PaysAtOnce = true,
          .CanLookBack = true};
}

// The player is the only member of his team.
void JoinTeam() {
  UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
  UserPropertiesDao::Instance().TeamId.Set(7);
}
Json Members(const Json& asked) {
  return {{{"userId", 57}, {"progress", asked["progress"]}}};
}
EventStory TeamChest() {
  static constexpr int chests = 3;
  const auto info = [](Json& player, const Json&) {
    if (player.empty()) player = {{"eventState", 1}, {"userClaimState", 0}};
    return 0;
  };
  const auto store = [](Json& player, const Json& asked) {
    player.update({{"eventState", 0},
                   {"contributedTeamId", 7},
                   {"teamProgress", asked["progress"]},
                   {"chestMembers", Members(asked)}});
    return 0;
  };
  const auto claim = [](Json& player, const Json& asked) {
    const int known = player.value("userClaimState", 0), all = known | asked["claimState"].get<int>();
    player["userClaimState"] = all;
    return all == known ? 3 : 0;
  };
  const auto chest = [](int i) { return fmt::format(R"({{"target": {}, "rewards": {}}})", 8 + 12 * i, Prize(i)); };
  const auto tap = [](auto&) {
    JoinTeam();
    if (Chest().PlayerProgress() == 0) return;
    for (const int open : Chest().OpenChests()) Chest().Claim(open, false, {}, {});
    if (Chest().State() != TeamChestState::WaitingForClaim || Chest().RemainingTime() > 0) return;
    if (!Chest().RankRewards().empty()) return Chest().Claim(TeamChestEventService::RankPrize, true, {}, {});
    if (Chest().OpenChests().empty() && Chest().PlayerRank() > 0) Chest().Finish();
  };
  const auto addPrizes = [](auto& prizes, bool) {
    for (int i = 0; i < chests; ++i)
      if (Chest().IsClaimed(i) || (Chest().IsReached(i) && Chest().PlayerProgress() > 0)) prizes.insert(i);
    const bool isOver = Chest().State() == TeamChestState::WaitingForClaim && Chest().RemainingTime() <= 0;
    if (Chest().IsClaimed(chests) || (isOver && !Chest().RankRewards().empty())) prizes.insert(chests);
  };
  return {.Name = "TeamChest",
          .Type = EventType::TeamChest,
          .Data = fmt::format(R"({{"segments": [{{"chests": [{}], "ranking_rewards": {}}}]}})", List(chests, chest),
                              Prize(chests)),
          .Server = {{pb::GET_TEAM_CHEST_INFO_MSG, "GetTeamChestInfo", info},
                     {pb::SYNC_TEAM_CHEST_PROGRESS_MSG, "SyncTeamChestProgress", store},
                     {pb::SYNC_TEAM_CHEST_CLAIM_MSG, "SyncTeamChestClaim", claim}},
          .Tap = tap,
          .AddPrizes = addPrizes};
}
// Pays the steps of the player's own road, the rank of his team, and his own rank.
EventStory TeamBattle() {
  static constexpr int steps = 4;
  const auto joinTeam = [](Json& player, const Json&) {
    if (player.empty()) return 1;
    player.update({{"isTeamJoined", true}, {"contributedTeamId", 7}});
    return 0;
  };
  const auto store = [](Json& player, const Json& asked) {
    if (player.empty()) return 1;
    player.update({{"userProgress", asked["progress"]},
                   {"users", Members(asked)},
                   {"teams", {{{"teamId", 7}, {"progress", asked["progress"]}}}}});
    return 0;
  };
  const auto step = [](int i) { return fmt::format(R"({{"target": {}, "rewards": {}}})", 6 + i, Prize(i)); };
  const auto tap = [](auto&) {
    JoinTeam();
    if (Battle().State() == TeamBattleState::WaitingForTeamEventJoin) Battle().JoinTeam({}, {});
    if (!Battle().TryClaimSteps({}, {})) Battle().ClaimRanks({}, {});
  };
  const auto addPrizes = [](auto& prizes, bool) {
    const auto meta = Battle().CurrentMeta();
    if (!meta || !Battle().Road()) return;
    const int told = Battle().Road()->CompletedSteps(meta->LastSyncedProgress);
    for (int i = 0; i < std::max(told, Battle().ClaimedSteps()); ++i) prizes.insert(i);
    if (Battle().HasRightToRankRewards()) prizes.insert({steps, steps + 1});
  };
  return {.Name = "TeamBattle",
          .Type = EventType::TeamBattle,
          .Data = fmt::format(R"({{"segments": [{{"steps": [{}]}}], "user_rank_rewards": {},
             "team_rank_rewards": [{{"chest_type": 0, "chest_rewards": {}}}]}})",
                              List(steps, step), Prize(steps + 1), Prize(steps)),
          .Server = {{pb::JOIN_TEAM_BATTLE_USER_MSG, "JoinTeamBattleUser", Join({{"userProgress", 0}}, 1, 2)},
                     {pb::JOIN_TEAM_BATTLE_TEAM_MSG, "JoinTeamBattleTeam", joinTeam},
                     {pb::GET_TEAM_BATTLE_INFO_MSG, "GetTeamBattleInfo", Tell(1)},
                     {pb::SET_TEAM_BATTLE_PROGRESS_MSG, "SetTeamBattleProgress", store},
                     {pb::SET_TEAM_BATTLE_CLAIM_MSG, "SetTeamBattleClaim", Take(1)}},
          .Tap = tap,
          .AddPrizes = addPrizes};
}
}  // namespace

const std::vector<EventStory>& EventStory::All() {
  static const std::vector<EventStory> all{TreasureCave(), StarRace(),    DuckRace(),      HelmetRush(),
                                           ItemHunt(),     JetpackRide(), MissionCenter(), SpaceTrip(),
                                           MergeEvent(),   SeasonPass(),  TeamChest(),     TeamBattle()};
  return all;
}
}  // namespace game
