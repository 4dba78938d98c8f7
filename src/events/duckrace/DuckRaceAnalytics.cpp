/*
 * Lists the duck race among the active events for analytics, with an event id of 0 unless a race
 * is being played; the stage and try added to the level info are read from the current meta, which
 * must exist by then.
 */
#include "analytics/RecordSources.h"
#include "events/duckrace/DuckRaceEventService.h"

namespace game {
static int PlayedEvent() {
  auto& race = DuckRaceEventService::Instance();
  return race.GetState() == DuckRaceServiceState::Playing ? race.CurrentEventId() : 0;
}
static void AddLevelInfo(Payload& info) {
  const auto meta = DuckRaceEventService::Instance().CurrentMeta();
  info.Add("mine_dash_stage", meta->Stage).Add("mine_dash_try", meta->TryCount);
}
static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::DuckRace,
                                               .Key = "mine_dash",
                                               .EventId = &PlayedEvent,
                                               .AddToLevelEnd = &AddLevelInfo}};
}  // namespace game
