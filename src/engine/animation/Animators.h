#pragma once
#include "engine/animation/LayerPlayer.h"
#include "engine/core/Event.h"
#include "engine/core/Single.h"
#include "engine/scene/AwakeList.h"

namespace engine {
class Animator;
enum class AnimatorMode;

// All animators that are awake.
class Animators : public Single<Animators> {
 public:
  Animators();
  void Add(Animator& animator) { _all.Add(animator); }
  // Advances the animators of one mode. The engine calls this for `Frame`, and each physics step for `PhysicsStep`.
  void Step(AnimatorMode mode, float seconds);
  // Lists that each animator borrows while it advances, so that their memory is used again.
  AnimatorWork Work;

 private:
  AwakeList<Animator> _all;
  std::vector<Ref<Animator>> _moving;  // a member only to keep its memory
  Subscription _physics;
};
}  // namespace engine
