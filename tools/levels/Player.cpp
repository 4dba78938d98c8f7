#include "Player.h"

namespace game {
namespace {
using Kinds = std::span<const Heap::Kind>;

int AnyOf(Kinds kinds, TarvoXorShiftRandom& random) {
  int all = 0;
  for (const Heap::Kind& kind : kinds) all += kind.Reachable;
  if (all == 0) return -1;
  int left = random.Next(0, all);
  for (int kind = 0;; ++kind)
    if ((left -= kinds[size_t(kind)].Reachable) < 0) return kind;
}

// How much it helps to take a thing of this kind. The player takes the kind with the highest worth.
double Worth(const Heap::Kind& kind, int freeCells) {
  const int missing = Heap::MatchSize - kind.InTray;
  const bool isGoal = kind.Goal > 0;
  // A match that can be finished with the free cells. The one that needs the fewest things comes first.
  if (kind.Reachable >= missing && freeCells >= missing) return 100 - 20 * missing + 15 * isGoal + kind.Room;
  // Otherwise the player must take something in the hope of finding the rest of its match below. It had better be a
  // kind that lies in the tray already, since that needs fewer cells later.
  return 10 * isGoal + 8 * kind.InTray + 4 * kind.Reachable + kind.Room;
}

int BestOf(Kinds kinds, int freeCells) {
  int best = -1;
  double bestWorth = 0;
  for (int kind = 0; kind < int(kinds.size()); ++kind) {
    const Heap::Kind& candidate = kinds[size_t(kind)];
    if (candidate.Reachable == 0) continue;
    const double worth = Worth(candidate, freeCells);
    if (best < 0 || worth > bestWorth) best = kind, bestWorth = worth;
  }
  return best;
}

int GreedyGoal(Kinds kinds) {
  for (int kind = 0; kind < int(kinds.size()); ++kind)
    if (kinds[size_t(kind)].Goal > 0 && kinds[size_t(kind)].Reachable > 0) return kind;
  return -1;
}
}  // namespace

int Mind::Choose(Kinds kinds, int freeCells) {
  const bool isRandom = _player.IsBlind || _random.NextDouble() < _player.Slip;
  const int kind = isRandom ? AnyOf(kinds, _random) : BestOf(kinds, freeCells);
  const bool isGreedy = freeCells > 3 && _random.NextDouble() < _player.Greed;
  const int goal = isGreedy ? GreedyGoal(kinds) : -1;
  return goal >= 0 ? goal : kind;
}

Attempt Play(Heap heap, double duration, const Player& player, int seed) {
  Mind mind(player, seed);
  double time = FirstLook;
  int taps = 0;
  for (; !heap.IsWon(); ++taps) {
    if (heap.IsTrayFull()) return {Attempt::End::TrayFull, time, taps};
    time += player.Tap;
    if (time > duration) return {Attempt::End::TimeUp, duration, taps};
    heap.Take(mind.Choose(heap.Kinds(), heap.FreeCells()));
  }
  return {Attempt::End::Won, time, taps};
}
}  // namespace game
