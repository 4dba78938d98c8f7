#include "events/SetupEvents.h"

namespace game {
void SetupEvents() {
  for (const LiveEvent& event : Listed<LiveEvent>::All()) Guarded("SetupEvents", event.Initialize);
}
}  // namespace game
