#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/animation/Animator.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;

// Collects what an animator does only after all its layers have moved: it switches objects and calls events, which both
// run game code.
struct AnimatorWork {
  std::vector<std::pair<Ref<SceneObject>, bool>> Switches;
  std::vector<AnimationEvent> Events;
};

// Plays one layer of an animator: a state, its clip, and the blending from what was there before.
class LayerPlayer {
 public:
  LayerPlayer(const AnimatorLayer& layer, Animator& animator);

  const AnimatorLayer& Layer() const { return _layer; }
  // Returns false and changes nothing if there is no such state.
  bool Play(const std::string& state, float at);
  void Advance(float seconds, AnimatorWork& work);

  Animator::StateInfo Current() const { return (_before.State ? _before : _now).Info(); }
  std::optional<Animator::StateInfo> Next() const;

 private:
  using State = std::pair<const std::string, AnimatorState>;
  struct Moment {
    const LayerPlayer::State* State = nullptr;
    double Time = 0;  // seconds into the clip; goes on after its end
    Animator::StateInfo Info() const;
  };
  // The object that one track of the clip changes.
  struct Target {
    const AnimationTrack* Track;
    Ref<SceneObject> Node;
    Ref<SpriteRenderer> Picture;
    Ref<TextRenderer> Text;
    // The value when the state was entered. For a track that turns the object, `Before` holds the angles for the axes
    // that the track does not change, and `Turn` the rotation to blend from.
    Vec4 Before{0};
    Quat Turn{1, 0, 0, 0};
  };

  void Enter(const State& state, double time);
  bool TakeWay();
  bool MayTake(const AnimatorTransition& way) const;
  void CollectEvents(double from, AnimatorWork& work);
  void Show(AnimatorWork& work);
  static Vec4 Read(const Target& target);
  static void Write(const Target& target, Vec4 value, float weight, AnimatorWork& work);

  const AnimatorLayer& _layer;
  Animator& _animator;
  std::map<std::string, Ref<SceneObject>> _nodes;  // found once, so that they may move to other parents
  std::vector<Target> _targets;
  Moment _now;
  Moment _before;  // has a state only while it is blended out
  float _blend = 0, _blended = 0;
  bool _isFresh = false;  // events at the very start of the clip were not collected yet
  bool _rests = false;    // the clip has ended, and its end was shown
};
}  // namespace engine
