/*
 * Adds the star race to the analytics: an event id while it is played, and how the race stands for
 * the end of a level.
 */
#include "analytics/RecordSources.h"
#include "events/ririduda/RiriDudaEventService.h"

namespace game {
static int PlayedRace() {
  auto& race = RiriDudaEventService::Instance();
  // A player who still waits for the start of a stage counts as playing too. In other states
  // without a joined stage the id is 0.
  const bool isPlayed = race.DidUserJoinStage() || race.GetState() == RiriDudaEventState::WaitingForStart;
  return isPlayed ? race.CurrentEventId() : 0;
}
static void AddRaceInfo(Payload& info) {
  auto& race = RiriDudaEventService::Instance();
  const auto meta = race.CurrentMeta();
  info.Add("star_race_stage", meta->Stage)
      .Add("star_race_try", meta->TryCount)
      .Add("star_race_collected_star_count", meta->Progress)
      .Add("star_race_is_winner", int(race.HasWonSinceLastLevel()));
}
static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::StarRace,
                                               .Key = "star_race",
                                               .EventId = PlayedRace,
                                               .AddToLevelEnd = AddRaceInfo}};
}  // namespace game
