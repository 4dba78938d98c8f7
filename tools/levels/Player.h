#pragma once
#include "Heap.h"

namespace game {
// How somebody plays.
struct Player {
  double Move;   // seconds from one tap to the next when the eye is there already
  double Find;   // seconds to find another kind of thing on a tidy board
  double Slip;   // share of the taps that hit something else than was meant
  double Greed;  // share of the taps that take a goal without a plan for its tray cell
  bool IsBlind;  // taps whatever comes under the finger
};
constexpr Player Expert{0.35, 0.35, 0, 0, false};
constexpr Player Everybody{0.55, 0.8, 0.03, 0.1, false};
constexpr Player Blind{0.35, 0, 0, 0, true};

struct Attempt {
  enum class End { Won, TrayFull, TimeUp };
  End How;
  double Seconds;
  int Taps;
};
Attempt Play(Heap heap, double duration, const Player& player, int seed);
}  // namespace game
