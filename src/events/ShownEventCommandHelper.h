#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// The server remembers which event of each type the player has seen last, so that another device does not introduce it
// again.
class ShownEventCommandHelper {
 public:
  // Asks for them, and brings what the events know up to date.
  static void SendGetLastShownEventsCommand(Callback<> onSuccess, Callback<> onFail = {});
  // Tells of a new one. `onNeedSync`: the player has seen newer ones elsewhere, so ask for them first.
  static void SendSetLastShownEvent(int eventType, int64_t eventId, Callback<> onSuccess, Callback<> onNeedSync,
                                    Callback<> onFail);
};
}  // namespace game
