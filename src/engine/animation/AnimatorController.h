#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"

namespace engine {
// "Open" (a trigger or flag that is set), "!Open", "Level == 2", "Level != 2", "Level > 2", "Level < 2".
struct AnimatorCondition {
  std::string Name;
  char Sign = '!';  // '=', '!', '>' or '<'
  int Value = 0;
};
template <>
struct FieldReader<AnimatorCondition> {
  static void Read(AnimatorCondition& field, const Value& value, SceneObject* root);
  static void Redirect(AnimatorCondition&, const Copies&) {}
  static bool IsMissing(const AnimatorCondition&) { return false; }
};

struct AnimatorState : Record {
  std::shared_ptr<AnimationClip> Clip;  // none: everything stays as it is
  float Speed = 1;
  FIELDS(Record, Clip, Speed)
};

struct AnimatorTransition : Record {
  std::string From, To;  // from any state when `From` is empty
  std::vector<AnimatorCondition> When;
  // The share of the clip that must have passed. Below 0: all of it if there are no conditions, otherwise nothing.
  float ExitAt = -1;
  float Blend = 0;  // seconds
  FIELDS(Record, From, To, When, ExitAt, Blend)
};

// A layer plays one state at a time. Without a start state it moves nothing until Animator::Play, or until a transition
// from any state is taken.
struct AnimatorLayer : Record {
  std::string Name, Start;
  std::map<std::string, AnimatorState> States;
  std::vector<AnimatorTransition> Transitions;  // the first one that is possible is taken
  FIELDS(Record, Name, Start, States, Transitions)
};

// The states of an animator and the ways between them; docs/animations.md shows how it is written.
struct AnimatorController : AnimatorLayer {
  static std::shared_ptr<AnimatorController> Read(const std::string& path);
  std::vector<AnimatorLayer> Layers;  // further layers; each writes over the results of those before it
  FIELDS(AnimatorLayer, Layers)
};
}  // namespace engine
