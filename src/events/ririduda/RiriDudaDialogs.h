#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// The way into the dialogs of the star race, on the home screen. Where one cannot be shown, the player is told why.
class RiriDudaDialogs {
 public:
  // What a touch of the tile opens.
  static void ShowCurrent();
  static void ShowJoin();
  static void ShowInfo();
  static void ShowResult();

  // Asks for a name where the player has none, and looks for opponents. Then calls `onFound`, with which the caller
  // goes away, and shows the race, or that it has failed.
  static void JoinStage(const Callback<>& onFound);
  // The chest that was just won jumps up from there, and opens.
  static void ShowClaimedChest(Vec3 from);
};
}  // namespace game
