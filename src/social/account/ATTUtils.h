#pragma once
#include "engine/core/Routine.h"
#include "foundation/Namespace.h"

namespace game {
// Whether the game may follow the player through other apps, to learn which campaign has brought him. Newer iPhones ask
// him; elsewhere nobody does.
class ATTUtils {
 public:
  static bool IsATTAvailable();
  // True also where nobody is asked.
  static bool IsTrackingAllowed();
  // Ends when the player has answered, or at once if he need not be asked.
  static Routine TryShowATTAuthorizationPopup();
  // Tells analytics of his answer, and of each change.
  static void TrySendATTStatusEvent();

 private:
  static bool ShouldShowATTPopup();
};
}  // namespace game
