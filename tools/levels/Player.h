#pragma once
#include <span>

#include "Heap.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
// How somebody plays.
struct Player {
  double Tap;            // seconds from one tap to the next
  double Slip = 0;       // share of the taps that hit something else than was meant
  double Greed = 0;      // share of the taps that take a goal without a plan for its tray cell
  bool IsBlind = false;  // taps whatever comes under the finger
};
// `Ordinary` and `Slow` err so often that they win as many hills here as in the real game.
constexpr Player Quick{0.6}, Steady{1.2}, Ordinary{1.2, 0.04, 0.2}, Slow{2, 0.04, 0.2}, Blind{0.35, 0, 0, true};

// Decides what a player taps next, from the kinds of things that he can reach.
class Mind {
 public:
  Mind(const Player& player, int seed) : _player(player), _random(seed) {}
  // -1 if nothing can be reached.
  int Choose(std::span<const Heap::Kind> kinds, int freeCells);

 private:
  const Player _player;
  TarvoXorShiftRandom _random;
};

constexpr double FirstLook = 1.5;  // seconds until the heap lies still and the first thing is tapped

struct Attempt {
  enum class End { Won, TrayFull, TimeUp };
  End How;
  double Seconds;
  int Taps;
};
// Plays by the rules alone, without physics.
Attempt Play(Heap heap, double duration, const Player& player, int seed);
}  // namespace game
