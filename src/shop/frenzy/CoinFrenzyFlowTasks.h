#pragma once
#include "foundation/Namespace.h"

namespace game {
// What the home screen shows of a coin frenzy by itself.
class CoinFrenzyFlowTasks {
 public:
  // The stars of a won level fly into its tile.
  static void RegisterProgress(int starCount);
  // Opens its dialog when there is news: after the first step, after many steps, and at the end.
  static void RegisterDialog();
};
}  // namespace game
