#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// Opens the dialogs of the star race on the home screen. If one cannot be shown, the player is told why.
class RiriDudaDialogs {
 public:
  // Opens the dialog that fits the state of the race; the tile calls this when it is touched.
  static void ShowCurrent();
  static void ShowJoin();
  static void ShowInfo();
  static void ShowResult();

  // Asks the player for a name if he has none, and looks for opponents. Then calls `onFound`, in which the caller
  // closes itself, and shows the race, or a message that joining has failed.
  static void JoinStage(const Callback<>& onFound);
  // The chest that was just won jumps up from the position `from`, and opens.
  static void ShowClaimedChest(Vec3 from);
};
}  // namespace game
