#include "analytics/Payload.h"
#include "analytics/RecordSources.h"
#include "events/treasurecave/TreasureCaveEventService.h"

namespace game {
static const Listed<ActiveEventSource> Active{
    {.At = ActiveEventSource::Place::TreasureCave,
     .Key = "treasure_cave",
     .EventId =
         [] {
           auto& event = TreasureCaveEventService::Instance();
           return event.IsOnChallenge() || event.CanJoinChallenge() ? event.CurrentEventId() : 0;
         },
     .AddToInventoryChange =
         [](Payload& info) {
           auto& event = TreasureCaveEventService::Instance();
           if (event.IsOnChallenge())
             info.Add("treasure_cave", Payload()
                                           .Add("try_count", event.TryCount())
                                           .Add("event_id", event.CurrentEventId())
                                           .Add("step", event.CurrentStep())
                                           .Add("segment_of_user", event.CurrentSegmentIndex())
                                           .Add("step_count", event.TotalStepCount()));
         }}};
}  // namespace game
