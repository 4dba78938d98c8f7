#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// Opens the dialogs of the duck race on the home screen. Offline, the player is told that they need a connection.
class DuckRaceDialogs {
 public:
  // Opens the dialog that fits the state of the race. Called when the tile is touched.
  static void ShowCurrent();
  static void ShowJoin();
  // The race as it stands, or who has won it.
  static void ShowRace();
  // Shows what the player has won.
  static void ShowPrize();

  // Searches for opponents, and shows the race, or a message if it could not begin. `onSearch` closes the dialog that
  // the search takes the place of.
  static void SearchOpponents(const Callback<>& onSearch);
  // The same, but asks a player without a name for one first.
  static void JoinRace(const Callback<>& onSearch);
};
}  // namespace game
