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
  // Moves on those of one mode. The steps of physics do so by themselves.
  void Step(AnimatorMode mode, float seconds);
  // For the next animator that moves on: lists that have their memory already.
  AnimatorWork Work;

 private:
  AwakeList<Animator> _all;
  std::vector<Ref<Animator>> _moving;  // kept for its memory
  Subscription _physics;
};
}  // namespace engine
