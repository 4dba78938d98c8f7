#include "analytics/RecordSources.h"
#include "events/ririduda/RiriDudaEventService.h"

namespace game {
static const Listed<ActiveEventSource> Active{
    {.At = ActiveEventSource::Place::StarRace, .Key = "star_race", .EventId = [] {
  auto& race = RiriDudaEventService::Instance();
  const bool isPlayed = race.DidUserJoinStage() || race.GetState() == RiriDudaEventState::WaitingForStart;
  return isPlayed ? race.CurrentEventId() : 0;
}, .AddToLevelEnd = [](Payload& info) {
  auto& race = RiriDudaEventService::Instance();
  const auto meta = race.CurrentMeta();
  info.Add("star_race_stage", meta->Stage)
      .Add("star_race_try", meta->TryCount)
      .Add("star_race_collected_star_count", meta->Progress)
      .Add("star_race_is_winner", int(race.HasWonSinceLastLevel()));
}}};
}  // namespace game
