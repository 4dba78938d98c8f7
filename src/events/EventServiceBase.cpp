/*
 * Logs an event's id, type and raw data as an error, with "none" where there is no text.
 */
#include "events/EventServiceBase.h"

#include "foundation/logging/LogManager.h"

namespace game {
void LogUnusableEvent(int eventType, const BaseEventEntity& event) {
  LogManager::LogError(LogTag::Backend, "Event {0} of type {1} cannot be played with this data: {2}", event.Id,
                       eventType, event.Data.Text().value_or("none"));
}
}  // namespace game
