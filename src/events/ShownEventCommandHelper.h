#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// The server remembers which event of each type the player has seen last, so that another device does not introduce it
// again.
class ShownEventCommandHelper {
 public:
  // Asks the server which events were seen last, and marks the current ones as seen or new.
  static void SendGetLastShownEventsCommand(Callback<> onSuccess, Callback<> onFail = {});
  // Tells the server that the player sees a new event. `onNeedSync`: he has seen a newer one on another device, so ask
  // which ones first.
  static void SendSetLastShownEvent(int eventType, int64_t eventId, Callback<> onSuccess, Callback<> onNeedSync,
                                    Callback<> onFail);
};
}  // namespace game
