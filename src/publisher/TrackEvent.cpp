/*
 * Makes a track event and carries it to JSON text and back, so that a stored event keeps the id
 * and time with which it was made.
 */
#include "publisher/TrackEvent.h"

#include "engine/core/Guid.h"
#include "foundation/texts/TimeUtils.h"
#include "publisher/IsoTime.h"

namespace game {
TrackEvent::TrackEvent(std::string name, const Payload& data)
    : Name(std::move(name)), Data(data.Text()), Id(NewGuid()), Time(TimeUtils::CurrentUtcTimeInMilliseconds()) {}

std::string TrackEvent::Serialize() const {
  // Unset ids and false flags leave no key; their absence is what Deserialize goes by.
  Payload kit;
  if (AppLoadId) kit.Add("app-load-id", *AppLoadId);
  if (IsAutoCollected) kit.Add("is-autocollected", true);
  if (PlayerId) kit.Add("helvix-player-id", *PlayerId);
  if (IsStructured) kit.Add("is-structured-track-event", true);
  if (!BatchId.empty()) kit.Add("track-batch-uuid", BatchId);
  // Data and Metadata are JSON already, so they are nested as objects and not quoted as texts.
  return Payload()
      .Add("eventName", Name)
      .Add("eventData", Payload::FromText(Data))
      .Add("eventTime", ToIsoTime(Time))
      .Add("eventId", Id)
      .Add("publisherMetadata", Payload::FromText(Metadata))
      .Add("sdkMetadata", kit)
      .Text();
}

std::optional<TrackEvent> TrackEvent::Deserialize(const ServerJson& json) {
  const auto number = [](const ServerJson& value) {
    return value.IsMissing() ? std::nullopt : std::optional(value.Long());
  };
  const auto time = ParseIsoTime(json["eventTime"].Text());
  // The constructor gives a new id and the present time. Both are replaced by the stored ones, and
  // an event that lacks either is refused instead of going on under a new identity.
  TrackEvent event(json["eventName"].Text());
  event.Id = json["eventId"].Text();
  if (!time || event.Name.empty() || event.Id.empty()) return {};
  event.Time = *time;
  event.Data = json["eventData"].ToJson();
  event.Metadata = json["publisherMetadata"].ToJson();
  // Serialize writes both as objects, so an array or a plain text here refuses the whole event.
  if (event.Data.front() != '{' || event.Metadata.front() != '{') return {};
  const ServerJson kit = json["sdkMetadata"];
  event.AppLoadId = number(kit["app-load-id"]);
  event.PlayerId = number(kit["helvix-player-id"]);
  event.IsAutoCollected = kit["is-autocollected"].Flag();
  event.IsStructured = kit["is-structured-track-event"].Flag();
  event.BatchId = kit["track-batch-uuid"].Text();
  return event;
}
}  // namespace game
