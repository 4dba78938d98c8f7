/*
 * Writes the log lines that live events share. Nearly every method passes its event type through
 * NameOf, which supplies the tag and the readable name, so a type needs just one row in that table
 * to be logged properly everywhere. Nothing here changes an event: callers such as
 * CatalogueEventServiceBase decide first and report the result. Data that cannot be used also goes
 * to the crash reporter, if there is one.
 */
#include "events/EventLog.h"

#include <algorithm>

#include "database/BaseEventDao.h"
#include "engine/device/CrashReporter.h"
#include "events/EventType.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
struct KnownAs {
  int EventType;
  LogTag Tag;
  const char* Name;
};
// Falls back to the first row, so a type without a row is logged as "unknown" under the Backend
// tag. The name can differ from the identifier: DuckRace is written as "Mine Dash". The table is
// static, which keeps the returned reference valid after the call.
const KnownAs& NameOf(int eventType) {
  static constexpr KnownAs names[] = {{0, LogTag::Backend, "unknown"},  // for all others
                                      {EventType::DuckRace, LogTag::DuckRace, "Mine Dash"},
                                      {EventType::Marathon, LogTag::Marathon, "Marathon"},
                                      {EventType::HelmetRush, LogTag::HelmetRush, "Helmet Rush"},
                                      {EventType::TeamChest, LogTag::TeamChest, "Team Chest"},
                                      {EventType::JetpackRide, LogTag::JetpackRide, "Jetpack Ride"},
                                      {EventType::SpaceTrip, LogTag::SpaceTrip, "Space Trip"},
                                      {EventType::RiriDuda, LogTag::RiriDuda, "Star Race"},
                                      {EventType::TeamBattle, LogTag::TeamBattle, "Team Battle"},
                                      {EventType::MissionCenter, LogTag::MissionCenter, "Mission Center"},
                                      {EventType::TreasureCave, LogTag::TreasureCave, "Treasure Cave"},
                                      {EventType::Merge, LogTag::Merge, "Merge"},
                                      {EventType::ItemHunt, LogTag::ItemHunt, "Item Hunt"},
                                      {EventType::RivetPass, LogTag::RivetPass, "Rivet Pass"}};
  const auto found = std::ranges::find(names, eventType, &KnownAs::EventType);
  return found == std::end(names) ? names[0] : *found;
}
}  // namespace

void EventLog::UnusableData(int eventType, const BaseEventEntity& event) {
  const KnownAs& known = NameOf(eventType);
  LogManager::LogError(known.Tag, "Could not parse {} event json data: {} Event id: {}", known.Name,
                       event.Data.Text().value_or("none"), event.Id);
  // Whoever runs the server has no other way to hear of it. He has the data himself.
  if (auto* reporter = CrashReporter::Find())
    reporter->LogException(fmt::format("Could not parse {} event json data. Event id: {}", known.Name, event.Id));
}
void EventLog::NoActiveEvent(int eventType) {
  const KnownAs& known = NameOf(eventType);
  LogManager::LogInfo(known.Tag, "There is no active {} event.", known.Name);
}
// TryChooseEvent calls this only when the id of the current event has changed, so choosing the
// same event again adds no line.
void EventLog::CurrentEvent(int eventType, int eventId, bool isJoined) {
  const LogTag tag = NameOf(eventType).Tag;
  if (isJoined)
    LogManager::LogInfo(tag, "Current event and meta are initialized for joined event. EventId: {0}", eventId);
  else
    LogManager::LogInfo(tag, "Current event is initialized, and the player has yet to join it. EventId: {0}", eventId);
}
// Written before the new rows are stored.
void EventLog::ChangedEvent(int eventType) {
  const KnownAs& known = NameOf(eventType);
  LogManager::LogInfo(known.Tag, "Current {} event data updated, resetting event service", known.Name);
}
// Uses the Display tag instead of the event's own. DefaultEventDisplayService calls it before it
// checks the level, so the line can appear without a tile.
void EventLog::Display(int eventType) {
  LogManager::LogInfo(LogTag::Display, "Initialize {} display!", NameOf(eventType).Name);
}

// The occasion brings its own leading space, because its placeholder directly follows "data". With
// " in sync", 12, 15 and true, the line reads "Cannot process meta data in sync: received event
// id: 12, current event id: 15, current meta: exists".
void EventLog::RefusedRecord(int eventType, Record received, int currentEventId, bool isJoined) {
  LogManager::LogWarning(NameOf(eventType).Tag,
                         "Cannot process meta data{}: received event id: {}, current event id: {}, current meta: {}",
                         received.Occasion, received.EventId, currentEventId, isJoined ? "exists" : "null");
}
// CanTakeRecord writes this before it checks the record, so a RefusedRecord line may still follow.
void EventLog::FullSync(int eventType) {
  LogManager::LogWarning(NameOf(eventType).Tag, "Received event full sync request from backend. Resetting event.");
}
}  // namespace game
