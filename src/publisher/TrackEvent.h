#pragma once
#include <optional>
#include <string>

#include "analytics/Payload.h"
#include "foundation/data/ServerJson.h"

namespace game {
// Something that the publisher's track service counts. TrackEvents.h has all kinds.
struct TrackEvent {
  // The name has its kind first and its version last: "count.terms_of_service.1.0.1".
  explicit TrackEvent(std::string name, const Payload& data = {});

  std::string Name;
  std::string Data;  // a JSON object
  std::string Id;    // a random one
  int64_t Time;      // in milliseconds since 1970
  std::string Metadata = "{}";
  // The run of the game and the player to which the event belongs; see AppLoadIds and HelvixIdentity.
  std::optional<int64_t> AppLoadId, PlayerId;
  bool IsAutoCollected = false;
  bool IsStructured = true;  // TrackEvents.h knows its kind; false if it has only a name of the game's own
  std::string BatchId;       // the batch in which it was first sent

  // The form in which it is stored.
  std::string Serialize() const;
  static std::optional<TrackEvent> Deserialize(const ServerJson& json);
};
}  // namespace game
