#pragma once
#include "engine/scene/Layers.h"

namespace engine {
// Which layers pass through each other.
struct LayerPairs {
  LayerMask Ignored[32]{};

  void Ignore(int a, int b, bool ignore) {
    const auto note = [&](int layer, int other) {
      const LayerMask bit = LayerMask(1) << other;
      Ignored[layer] = ignore ? Ignored[layer] | bit : Ignored[layer] & ~bit;
    };
    note(a, b);
    note(b, a);
  }
  bool MayMeet(int a, int b) const { return !(Ignored[a] >> b & 1); }
};
}  // namespace engine
