#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// The way into the dialogs of the duck race, on the home screen. Without a network the player is told that they need
// one.
class DuckRaceDialogs {
 public:
  // What a touch of the tile opens.
  static void ShowCurrent();
  static void ShowJoin();
  // As it stands, or who has won it.
  static void ShowRace();
  // What the player has won, which flies to where it is counted.
  static void ShowPrize();

  // Asks for a name where the player has none, and looks for opponents. Then calls `onFound`, with which the caller
  // goes away, and shows the race, or that it has failed.
  static void JoinRace(const Callback<>& onFound);
};
}  // namespace game
