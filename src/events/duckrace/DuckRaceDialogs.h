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

  // Looks for opponents, and shows the race, or that it has failed. With `onSearch` the caller goes away.
  static void SearchOpponents(const Callback<>& onSearch);
  // The same for a player who is asked for his name first, where he has none.
  static void JoinRace(const Callback<>& onSearch);
};
}  // namespace game
