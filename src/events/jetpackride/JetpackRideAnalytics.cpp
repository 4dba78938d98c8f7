#include "analytics/RecordSources.h"
#include "events/jetpackride/JetpackRideEventService.h"

namespace game {
static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::JetpackRide,
                                               .Key = "jetpack_ride",
                                               .EventId =
                                                   [] {
                                                     auto& ride = JetpackRideEventService::Instance();
                                                     return ride.IsPlaying() ? ride.CurrentEventId() : 0;
                                                   },
                                               .AddToLevelEnd =
                                                   [](Payload& info) {
                                                     const auto& ride = JetpackRideEventService::Instance();
                                                     info.Add("jetpack_ride_stage", ride.ProgressBeforeLevelStart())
                                                         .Add("jetpack_ride_checkpoint",
                                                              ride.GetClosestPassedCheckpoint());
                                                   }}};
}  // namespace game
