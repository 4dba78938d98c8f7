#pragma once
#include <memory>
#include <vector>

#include "engine/core/Single.h"
#include "engine/tweens/Tween.h"

namespace engine {
// All that runs.
class Tweens : public Single<Tweens> {
 public:
  Tweens();
  ~Tweens();
  // Moves everything on by that many seconds of game time.
  void Step(float seconds);
  // Kills every tween of this target, and every sequence of this owner.
  void KillAll(const Life& target);

 private:
  friend class TweenHandle;
  friend class Sequence;
  friend class Tween;
};
}  // namespace engine
