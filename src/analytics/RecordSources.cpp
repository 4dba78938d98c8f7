#include "analytics/RecordSources.h"

namespace game {
Payload ActiveEventSource::GetActiveEvents() {
  Payload events;
  for (const ActiveEventSource& event : Listed<ActiveEventSource>::All())
    if (const int id = event.EventId()) events.Add(event.Key, id);
  return events;
}
}  // namespace game
