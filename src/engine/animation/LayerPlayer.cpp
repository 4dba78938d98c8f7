#include "engine/animation/LayerPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextRenderer.h"

namespace engine {
static float LengthOf(const AnimatorState& state) {
  return state.Clip ? state.Clip->Duration() : 0;
}

// The value of the last key that is not later than `time`.
static float HeldAt(const Curve& curve, float time) {
  float value = curve.Keys().front().Value;
  for (const Curve::Key& key : curve.Keys())
    if (key.Time <= time) value = key.Value;
  return value;
}

LayerPlayer::LayerPlayer(const AnimatorLayer& layer, Animator& animator) : _layer(layer), _animator(animator) {
  for (const auto& [name, state] : layer.States)
    if (state.Clip)
      for (const AnimationTrack& track : state.Clip->Tracks)
        _nodes.try_emplace(track.Node, animator.Object().Find(track.Node));
  if (!layer.Start.empty()) Play(layer.Start, 0);
}

Animator::StateInfo LayerPlayer::Moment::Info() const {
  if (!State) return {};
  const float length = LengthOf(State->second);
  return {State->first, length, length > 0 ? float(Time / length) : 1};
}
std::optional<Animator::StateInfo> LayerPlayer::Next() const {
  return _before.State ? std::optional(_now.Info()) : std::nullopt;
}

bool LayerPlayer::Play(const std::string& name, float at) {
  const auto state = _layer.States.find(name);
  if (state == _layer.States.end()) return _animator.Complain("no state '" + name + "'"), false;
  _before = {};
  Enter(*state, at * LengthOf(state->second));
  return true;
}

void LayerPlayer::Enter(const State& state, double time) {
  _now = {&state, time};
  _rests = false;
  _isFresh = time == 0;
  _targets.clear();
  if (!state.second.Clip) return;
  for (const AnimationTrack& track : state.second.Clip->Tracks) {
    Ref<SceneObject>& node = _nodes[track.Node];
    if (!node) node = _animator.Object().Find(track.Node);
    if (!node) {
      _animator.Complain("state '" + state.first + "' moves '" + track.Node + "', which is not there");
      continue;
    }
    Target target{&track, node, node->Get<SpriteRenderer>(), node->Get<TextRenderer>()};
    target.Before = Read(target);
    target.Turn = node->LocalRotation();
    _targets.push_back(target);
  }
}

void LayerPlayer::Advance(float seconds, AnimatorWork& work) {
  if (_now.State) {
    const double from = _now.Time;
    _now.Time += seconds * _now.State->second.Speed;
    CollectEvents(from, work);
  }
  if (_before.State && (_blended += seconds) >= _blend) _before = {};
  // The end of a clip is shown even if a transition follows, because the next clip may change other things.
  if (!_rests) Show(work);
  if (_before.State || !TakeWay()) return;
  CollectEvents(0, work);
  Show(work);
}

bool LayerPlayer::MayTake(const AnimatorTransition& way) const {
  const Animator::StateInfo now = _now.Info();
  const bool usesTrigger = std::any_of(way.When.begin(), way.When.end(),
                                       [&](const auto& condition) { return _animator.IsTriggerSet(condition.Name); });
  if (way.From.empty() ? way.To == now.Name && !usesTrigger : way.From != now.Name) return false;
  const float exitAt = way.ExitAt >= 0 ? way.ExitAt : way.When.empty() ? 1 : 0;
  return now.At >= exitAt &&
         std::all_of(way.When.begin(), way.When.end(), [&](const auto& each) { return _animator.Holds(each); });
}

bool LayerPlayer::TakeWay() {
  for (const AnimatorTransition& way : _layer.Transitions) {
    if (!MayTake(way)) continue;
    for (const AnimatorCondition& condition : way.When) _animator.ResetTrigger(condition.Name);
    const Moment before = _now;
    if (!Play(way.To, 0)) return false;
    if (way.Blend > 0 && before.State) {
      _before = before;
      _blend = way.Blend;
      _blended = 0;
    }
    return true;
  }
  return false;
}

// Collects the events after `from`. An event exactly at `from` counts only when the clip has just begun.
void LayerPlayer::CollectEvents(double from, AnimatorWork& work) {
  const bool isFresh = std::exchange(_isFresh, false);
  const AnimationClip* clip = _now.State->second.Clip.get();
  if (!clip || clip->Events.empty()) return;
  const double length = clip->Duration();
  const bool loops = clip->Loops && length > 0;
  const double first = loops ? std::floor(from / length) * length : 0;
  constexpr int most = 100;  // a broken clip may be so short that it has countless rounds in a frame
  for (int i = 0; i < most; ++i) {
    const double round = first + i * length;
    if (round > _now.Time) break;
    for (const AnimationEvent& event : clip->Events) {
      const double at = round + event.At;
      if ((at > from || (isFresh && at == from)) && at <= _now.Time) work.Events.push_back(event);
    }
    if (!loops) break;
  }
}

void LayerPlayer::Show(AnimatorWork& work) {
  const AnimationClip* clip = _now.State ? _now.State->second.Clip.get() : nullptr;
  if (!clip) return;
  const double length = clip->Duration();
  const float time = float(clip->Loops && length > 0 ? std::fmod(_now.Time, length) : std::min(_now.Time, length));
  const float weight = _before.State ? _blended / _blend : 1;
  for (const Target& target : _targets) {
    if (!target.Node) continue;
    const Vec4 now = Read(target);
    Vec4 value = target.Track->What == Animated::Turn ? target.Before : now;
    for (int i = 0; i < 4; ++i)
      if (const Curve& part = target.Track->Parts[i]; !part.Keys().empty())
        value[i] = target.Track->Jumps() ? HeldAt(part, time) : part.At(time);
    Write(target, value, weight, work);
  }
  _rests = !_before.State && !clip->Loops && _now.Time >= length;
}

Vec4 LayerPlayer::Read(const Target& target) {
  const SceneObject& node = *target.Node;
  const auto* picture = target.Picture.Get();
  const auto* text = target.Text.Get();
  switch (target.Track->What) {
    case Animated::At:
      return Vec4(node.LocalPosition(), 0);
    case Animated::Turn:
      return Vec4(node.LocalEuler(), 0);
    case Animated::Scale:
      return Vec4(node.LocalScale(), 0);
    case Animated::Colour: {
      const Colour colour = picture ? picture->Colour() : text ? text->Colour() : Colour();
      return {colour.R, colour.G, colour.B, colour.A};
    }
    default:
      return Vec4(0);
  }
}

void LayerPlayer::Write(const Target& target, Vec4 value, float weight, AnimatorWork& work) {
  SceneObject& node = *target.Node;
  const AnimationTrack& track = *target.Track;
  auto* picture = target.Picture.Get();
  auto* text = target.Text.Get();
  const Quat turn = FromEuler(Vec3(value));
  if (!track.Jumps()) value = target.Before + (value - target.Before) * weight;
  switch (track.What) {
    case Animated::At:
      return node.SetLocalPosition(Vec3(value));
    case Animated::Turn:
      return node.SetLocalRotation(weight == 1 ? turn : glm::slerp(target.Turn, turn, weight));
    case Animated::Scale:
      return node.SetLocalScale(Vec3(value));
    case Animated::Colour: {
      const Colour colour{value.x, value.y, value.z, value.w};
      if (picture) picture->SetColour(colour);
      if (text) text->SetColour(colour);
      return;
    }
    case Animated::FlipX:
      if (picture) picture->SetFlipX(value.x > 0.5f);
      return;
    case Animated::Active:
      return work.Switches.emplace_back(target.Node, value.x > 0.5f), void();
    case Animated::Sprite:
      if (picture) picture->SetSprite(track.Sprites[size_t(value.x)]);
      return;
  }
}
}  // namespace engine
