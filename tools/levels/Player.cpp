#include "Player.h"

#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
namespace {
int AnyOf(const Heap& heap, TarvoXorShiftRandom& random) {
  int left = random.Next(0, heap.ReachableCount());
  for (int kind = 0;; ++kind)
    if ((left -= heap.Kinds()[size_t(kind)].Reachable) < 0) return kind;
}

// How much taking one of this kind helps; the highest is taken.
double Worth(const Heap& heap, const Heap::Kind& kind) {
  const int missing = Heap::MatchSize - kind.InTray;
  const bool isGoal = kind.Goal > 0;
  // A match that can be finished with the cells that are free: first the one that needs fewest.
  if (kind.Reachable >= missing && heap.FreeCells() >= missing) return 100 - 20 * missing + 15 * isGoal + kind.Room;
  // Otherwise something must be taken in the hope of finding the rest below. What waits already costs no new cell
  // later.
  return 10 * isGoal + 8 * kind.InTray + 4 * kind.Reachable + kind.Room;
}

int BestOf(const Heap& heap, int last) {
  int best = -1;
  double bestWorth = 0;
  for (int kind = 0; kind < int(heap.Kinds().size()); ++kind) {
    const Heap::Kind& candidate = heap.Kinds()[size_t(kind)];
    if (candidate.Reachable == 0) continue;
    const double worth = Worth(heap, candidate) + 0.5 * (kind == last);
    if (best < 0 || worth > bestWorth) best = kind, bestWorth = worth;
  }
  return best;
}

int GreedyGoal(const Heap& heap) {
  for (int kind = 0; kind < int(heap.Kinds().size()); ++kind)
    if (heap.Kinds()[size_t(kind)].Goal > 0 && heap.Kinds()[size_t(kind)].Reachable > 0) return kind;
  return -1;
}
}  // namespace

Attempt Play(Heap heap, double duration, const Player& player, int seed) {
  TarvoXorShiftRandom random(seed);
  double time = 0;
  int taps = 0;
  for (int last = -1; !heap.IsWon(); ++taps) {
    if (heap.IsTrayFull()) return {Attempt::End::TrayFull, time, taps};
    int kind = player.IsBlind || random.NextDouble() < player.Slip ? AnyOf(heap, random) : BestOf(heap, last);
    if (heap.FreeCells() > 3 && random.NextDouble() < player.Greed)
      if (const int goal = GreedyGoal(heap); goal >= 0) kind = goal;
    time += player.Tap;
    if (time > duration) return {Attempt::End::TimeUp, duration, taps};
    heap.Take(kind);
    last = kind;
  }
  return {Attempt::End::Won, time, taps};
}
}  // namespace game
