#include "events/jetpackride/JetpackRideAnalytics.h"

#include "analytics/RecordSources.h"
#include "events/jetpackride/JetpackRideEventService.h"

namespace game {
JetpackRideInfo GetJetpackRideInfo() {
  const auto& ride = JetpackRideEventService::Instance();
  const auto event = ride.CurrentEvent();
  if (!event) return {};
  return {.EventId = event->Id,
          .Segment = ride.CurrentSegment(),
          .CurrentProgress = ride.CurrentProgress(),
          .ClosestPassedCheckpoint = ride.GetClosestPassedCheckpoint(),
          .Variant = ride.CurrentEventData()->Variant(),
          .Checkpoints = ride.CurrentCheckpoints(),
          .ShouldForceClaim = ride.ShouldForceClaim(),
          .IsActive = JetpackRideEventDao::Instance().IsEventActive(event->Id)};
}

static int PlayedEvent() {
  auto& ride = JetpackRideEventService::Instance();
  return ride.IsPlaying() ? ride.CurrentEventId() : 0;
}
static void AddLevelInfo(Payload& info) {
  const auto& ride = JetpackRideEventService::Instance();
  info.Add("jetpack_ride_stage", ride.ProgressBeforeLevelStart())
      .Add("jetpack_ride_checkpoint", ride.GetClosestPassedCheckpoint());
}
static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::JetpackRide,
                                               .Key = "jetpack_ride",
                                               .EventId = &PlayedEvent,
                                               .AddToLevelEnd = &AddLevelInfo}};
}  // namespace game
