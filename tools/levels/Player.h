#pragma once
#include "Heap.h"

namespace game {
// How somebody plays.
struct Player {
  double Tap;            // seconds from one tap to the next
  double Slip = 0;       // share of the taps that hit something else than was meant
  double Greed = 0;      // share of the taps that take a goal without a plan for its tray cell
  bool IsBlind = false;  // taps whatever comes under the finger
};
// The ordinary and the slow one err so often that they win as many hills here as in the real game.
constexpr Player Quick{0.6}, Steady{1.2}, Ordinary{1.2, 0.04, 0.2}, Slow{2, 0.04, 0.2}, Blind{0.35, 0, 0, true};

struct Attempt {
  enum class End { Won, TrayFull, TimeUp };
  End How;
  double Seconds;
  int Taps;
};
Attempt Play(Heap heap, double duration, const Player& player, int seed);
}  // namespace game
