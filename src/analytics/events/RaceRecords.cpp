#include "analytics/events/RaceRecords.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"

namespace game {
namespace {
// The keys under which the two races tell the same values.
constexpr struct RaceNames {
  const char *Info, *Score, *OpponentScores;
} StarRace{"star_race_info", "collected_star_count", "opponents_star_counts"},
    DuckRace{"mine_dash_info", "played_level_count", "opponents_level_counts"};

Payload AddOpponents(Payload info, const RaceInfo& race, const char* scores = nullptr) {
  if (!race.Opponents) return info;
  const auto all = [&](auto member) {
    std::vector<int64_t> values;
    for (const RaceInfo::Opponent& opponent : *race.Opponents) values.push_back(opponent.*member);
    return values;
  };
  info.Add("opponent_ids", all(&RaceInfo::Opponent::Id));
  if (scores) info.Add(scores, all(&RaceInfo::Opponent::Score));
  return info;
}

void SendRaceEvent(const char* name, const RaceInfo& race, const char* infoName, const Payload& info,
                   Payload base = JsonBaseWithLevelInfoData()) {
  GameAnalytics::Send({.Name = name,
                       .Text1 = race.EventId,
                       .Text2 = race.Stage,
                       .Text3 = race.TryCount,
                       .Data = race.Variant.AddFeatureDataToJson(std::move(base).Add(infoName, info))});
}
void SendDialogOpen(const char* name, const RaceInfo& race, const RaceNames& names) {
  SendRaceEvent(
      name, race, names.Info,
      AddOpponents(Payload().Add(names.Score, race.Score).Add("current_rank", race.Rank), race, names.OpponentScores));
}
void SendClaim(const char* name, const RaceInfo& race, const RaceNames& names, std::span<const RewardData> rewards) {
  const auto result =
      Payload().Add(names.Score, race.Score).Add("finish_rank", race.Rank).Add("winner_id", race.WinnerId);
  SendRaceEvent(name, race, names.Info, AddOpponents(result, race), RewardClaimData(rewards));
}
}  // namespace

void GameAnalytics::SendRiriDudaEnterData(const RaceInfo& race) {
  SendRaceEvent("RiriDudaEnter", race, StarRace.Info,
                AddOpponents(Payload().Add("duration", race.DurationInSeconds), race));
}
void GameAnalytics::SendRiriDudaClaimData(const RaceInfo& race, std::span<const RewardData> rewards) {
  SendClaim("RiriDudaClaim", race, StarRace, rewards);
}
void GameAnalytics::SendRiriDudaDialogOpenData(const RaceInfo& race) {
  SendDialogOpen("RiriDudaDialogOpen", race, StarRace);
}

void GameAnalytics::SendDiviVoriEnterData(const RaceInfo& race) {
  SendRaceEvent("DiviVoriEnter", race, DuckRace.Info, AddOpponents({}, race));
}
void GameAnalytics::SendDiviVoriClaimData(const RaceInfo& race, std::span<const RewardData> rewards) {
  SendClaim("DiviVoriClaim", race, DuckRace, rewards);
}
void GameAnalytics::SendDiviVoriDialogOpenData(const RaceInfo& race) {
  SendDialogOpen("DiviVoriDialogOpen", race, DuckRace);
}
}  // namespace game
