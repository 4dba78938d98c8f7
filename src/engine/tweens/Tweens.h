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
  // One frame of that many seconds of game time. What begins meanwhile runs from the next frame on.
  void Step(float seconds);
  // Kills the tweens of this target and the sequences of this owner, also inside other sequences.
  void KillAll(const Life& target);

  // For the handles.
  Motion* Add(std::unique_ptr<Motion> motion);
  std::unique_ptr<Motion> Take(const Motion& motion);

 private:
  std::vector<std::unique_ptr<Motion>> _running;  // an empty place where a sequence has taken one
  std::vector<std::unique_ptr<Motion>> _ended;
};
}  // namespace engine
