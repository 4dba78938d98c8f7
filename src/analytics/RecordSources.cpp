/*
 * Gathers what features have listed: the level from the first source, or an empty object without
 * one, and the ids of active events.
 */
#include "analytics/RecordSources.h"

namespace game {
Payload GetLoadedLevelInfo() {
  const auto& sources = Listed<LoadedLevelSource>::All();
  return sources.empty() ? Payload() : sources.front().Info();
}
Payload ActiveEventSource::GetActiveEvents() {
  Payload events;
  for (const ActiveEventSource& event : Listed<ActiveEventSource>::All())
    if (const int id = event.EventId()) events.Add(event.Key, id);
  return events;
}
}  // namespace game
