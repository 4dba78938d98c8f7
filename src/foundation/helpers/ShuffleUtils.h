#pragma once
#include <utility>

#include "engine/core/Random.h"
#include "foundation/Namespace.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
// Puts lists into a random order. With a seeded source the same order must come back after a restart, so the draws must
// never change: one for each place from the last to the second, each from 0 to below the number of elements left.
class ShuffleUtils {
 public:
  template <class List>
  static void Shuffle(List& list) {
    ShuffleBy(list, [](int below) { return Random::Instance().Int(0, below); });
  }
  template <class List>
  static void Shuffle(IRandom& random, List& list) {
    ShuffleBy(list, [&random](int below) { return random.Next(0, below); });
  }

 private:
  template <class List, class Draw>
  static void ShuffleBy(List& list, Draw draw) {
    for (size_t left = std::size(list); left > 1; --left) {
      const auto chosen = size_t(draw(int(left)));
      std::swap(list[left - 1], list[chosen]);
    }
  }
};

// One element of the list, chosen by the common random source of the game.
template <class List>
auto& GetRandomElement(List& list) {
  Assert(std::size(list) > 0, "List is empty");
  return list[size_t(Random::Instance().Int(0, int(std::size(list))))];
}
}  // namespace game
