#pragma once
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/core/Routines.h"
#include "engine/tweens/Curve.h"
#include "engine/tweens/Ease.h"

namespace engine {
class Motion;
class SceneObject;
class Timeline;

enum class Loop { Restart, ThereAndBack };
enum class Axis { X, Y, Z };

// Refers weakly to something that runs by itself over the next frames: a tween or a sequence. Copies refer to the same
// one, an empty handle to none, and after the end every call does nothing. `co_await tween` waits for the end, natural
// or not.
class TweenHandle {
 public:
  TweenHandle() = default;
  TweenHandle(Motion* motion);  // for the engine

  // Until it has ended or was killed.
  bool IsActive() const { return bool(_motion); }
  bool IsPlaying() const;  // and is not paused
  // Of all its loops, at its own time scale; endless ones count once. May be asked while a sequence is being built.
  float Duration() const;

  void Pause() const;
  void Play() const;
  // Goes back to its start values and plays.
  void Restart() const;
  // Jumps to the end: callbacks that are still due run in the order of time, then OnComplete, then OnKill.
  void Complete() const;
  // Stops where it is; of its callbacks only OnKill still runs.
  void Kill() const;
  // Goes on to the end of the present loop, which is a natural end.
  void StopAfterLoop() const;

  struct End : Wait {
    bool IsOver;
    bool await_ready() const noexcept { return IsOver; }
  };
  End operator co_await() const;

 protected:
  friend class Motion;
  friend class Sequence;

  void EaseBy(Ease ease, float overshoot) const;
  void EaseBy(Curve curve) const;
  void LoopFor(int count, Loop loop) const;
  void ScaleTime(float scale) const;
  void KeepAfterEnd() const;
  enum class Moment { Start, Update, Complete, Kill };
  void On(Moment moment, Callback<> callback) const;

  Ref<Motion> _motion;
};

// What can be said of a tween or a sequence while it is made: Tween::MoveTo(...).SetEase(...).OnComplete(...).
template <class Self>
class TweenSettings : public TweenHandle {
 public:
  // Without one: OutQuad for tweens, and Linear for a sequence as a whole.
  Self SetEase(Ease ease, float overshoot = UsualOvershoot) const { return EaseBy(ease, overshoot), Me(); }
  // The whole curve, however long, is the way from start (0) to end (1).
  Self SetEase(Curve curve) const { return EaseBy(std::move(curve)), Me(); }
  // -1 is endless.
  Self SetLoops(int count, Loop loop = Loop::Restart) const { return LoopFor(count, loop), Me(); }
  Self SetTimeScale(float scale) const { return ScaleTime(scale), Me(); }
  // It outlives its end, paused, so that `Restart` can play it again; OnKill waits for `Kill` then.
  Self Keep() const { return KeepAfterEnd(), Me(); }

  // When it first runs.
  Self OnStart(Callback<> callback) const { return On(Moment::Start, std::move(callback)), Me(); }
  // After each change.
  Self OnUpdate(Callback<> callback) const { return On(Moment::Update, std::move(callback)), Me(); }
  // After a natural end only.
  Self OnComplete(Callback<> callback) const { return On(Moment::Complete, std::move(callback)), Me(); }
  // Exactly once, however it ended; after OnComplete.
  Self OnKill(Callback<> callback) const { return On(Moment::Kill, std::move(callback)), Me(); }

 protected:
  TweenSettings() = default;
  explicit TweenSettings(const TweenHandle& handle) : TweenHandle(handle) {}

 private:
  Self Me() const { return Self(static_cast<const TweenHandle&>(*this)); }
};

struct ShakeStyle {
  Vec3 Strength{1};       // how far at most, along each axis
  int Vibrato = 10;       // shocks for each second
  float Randomness = 90;  // how far a shock strays from the way back, in degrees
  bool FadesOut = true;
  bool IsHarmonic = false;  // shocks stray to one side only, which looks rounder
};

// Changes one thing little by little. It starts by itself in the next phase of tweens, or when the sequence that took
// it comes to it; what it starts from is read then. It ends silently when its target is gone, and goes on while that is
// switched off.
class Tween : public TweenSettings<Tween> {
 public:
  Tween() = default;
  Tween(const TweenHandle& handle) : TweenSettings(handle) {}  // a sequence, too, can be kept as a Tween

  // `to` is added to the start value.
  Tween SetRelative() const;

  // Placement in the world, or below the parent.
  static Tween MoveTo(SceneObject& target, Vec3 to, float seconds);
  static Tween MoveTo(SceneObject& target, Axis axis, float to, float seconds);
  static Tween MoveLocalTo(SceneObject& target, Vec3 to, float seconds);
  static Tween MoveLocalTo(SceneObject& target, Axis axis, float to, float seconds);
  // From where it stands through all points along straight lines; the ease acts on the distance.
  static Tween Follow(SceneObject& target, std::vector<Vec3> points, float seconds);
  static Tween ScaleTo(SceneObject& target, Vec3 to, float seconds);
  static Tween ScaleTo(SceneObject& target, float to, float seconds) { return ScaleTo(target, Vec3(to), seconds); }
  // The shortest way to a rotation.
  static Tween TurnTo(SceneObject& target, const Quat& to, float seconds);
  static Tween TurnLocalTo(SceneObject& target, const Quat& to, float seconds);
  // By that many degrees, also several times round, about its own axes or one of them.
  static Tween TurnBy(SceneObject& target, Vec3 degrees, float seconds);
  static Tween TurnAbout(SceneObject& target, Vec3 localAxis, float degrees, float seconds);
  // Shakes the local position, or the angles below the parent, and ends where it began.
  static Tween Shake(SceneObject& target, const ShakeStyle& style, float seconds);
  static Tween ShakeTurn(SceneObject& target, const ShakeStyle& style, float seconds);

  // Of a sprite or a text.
  template <class R>
  static Tween FadeTo(R& renderer, float alpha, float seconds) {
    return To(
        &renderer, [&renderer] { return renderer.Alpha(); }, [&renderer](float a) { renderer.SetAlpha(a); }, alpha,
        seconds);
  }
  template <class R>
  static Tween ColourTo(R& renderer, Colour colour, float seconds) {
    return To(
        &renderer, [&renderer] { return renderer.Colour(); }, [&renderer](Colour c) { renderer.SetColour(c); }, colour,
        seconds);
  }

  // Anything else: a float, int, Vec2, Vec3, Vec4, Quat or Colour that `get` reads and `set` writes. Ends with `owner`.
  template <class G, class S, class T = std::decay_t<std::invoke_result_t<G>>>
  static Tween To(Life* owner, G get, S set, std::type_identity_t<T> to, float seconds) {
    return Change<T>(owner, std::move(get), std::move(set), to, seconds);
  }

 private:
  template <class T>
  static Tween Change(Life* owner, std::function<T()> get, std::function<void(T)> set, T to, float seconds);
};

// Several tweens, sequences and callbacks on one line of time. It takes what is added, which then runs at its place
// only. Starts by itself like a tween.
//   _appear = Sequence::Create(this)
//       .Append(Tween::ScaleTo(card, 1.1f, 0.2f))
//       .Join(Tween::FadeTo(*shine, 1, 0.2f))
//       .Call({this, [this] { ShowButton(); }});
class Sequence : public TweenSettings<Sequence> {
 public:
  Sequence() = default;  // none
  // Killed when its owner is gone. Without one it ends by itself only.
  static Sequence Create(Life* owner = nullptr);

  // After all that was added before.
  Sequence Append(const TweenHandle& tween) const;
  // Together with the start of what was added last.
  Sequence Join(const TweenHandle& tween) const;
  Sequence Insert(float at, const TweenHandle& tween) const;
  Sequence Interval(float seconds) const;
  // Callbacks of the same time run in the order in which they were added. They run on the way there, not on the way
  // back.
  Sequence Call(Callback<> callback) const;
  Sequence CallAt(float at, Callback<> callback) const;

 private:
  friend class TweenSettings<Sequence>;
  explicit Sequence(const TweenHandle& handle) : TweenSettings(handle) {}
  Timeline* Open() const;
  Sequence Add(double at, const TweenHandle& tween) const;
};
}  // namespace engine
