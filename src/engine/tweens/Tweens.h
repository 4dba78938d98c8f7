#pragma once
#include <memory>
#include <vector>

#include "engine/core/Single.h"
#include "engine/tweens/Tween.h"

namespace engine {
// All tweens and sequences that run.
class Tweens : public Single<Tweens> {
 public:
  Tweens();
  ~Tweens();
  // Moves all of them on by one frame. Those that are made meanwhile run from the next frame on.
  void Step(float seconds);
  // Kills the tweens of this target and the sequences of this owner, also inside other sequences.
  void KillAll(const Life& target);

  // Called by TweenHandle and Sequence.
  Motion* Add(std::unique_ptr<Motion> motion);
  std::unique_ptr<Motion> Take(const Motion& motion);

 private:
  std::vector<std::unique_ptr<Motion>> _running;  // null in place of a tween that was added to a sequence
  std::vector<std::unique_ptr<Motion>> _ended;
};
}  // namespace engine
