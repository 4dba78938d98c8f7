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

// A weak reference to a running tween or sequence. Copies refer to the same one. When the handle is empty or the tween
// is over, all calls do nothing. `co_await tween` waits until it is over, also when it is killed.
class TweenHandle {
 public:
  TweenHandle() = default;
  TweenHandle(Motion* motion);  // for the engine

  // True until it has ended or was killed.
  bool IsActive() const { return bool(_motion); }
  bool IsPlaying() const;  // true while it is active and not paused
  // The seconds that all its loops take at its own time scale. Endless ones count once. Also works while a sequence is
  // being built.
  float Duration() const;

  void Pause() const;
  void Play() const;
  // Goes back to the start values and plays.
  void Restart() const;
  // Jumps to the end: callbacks that are still due run in the order of time, then OnComplete, then OnKill.
  void Complete() const;
  // Ends it where it is. Only the callback of OnKill still runs.
  void Kill() const;
  // Ends it after the present loop, as if there were no more loops.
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
  void SetPlace(const std::source_location& place) const;
  enum class Moment { Start, Update, Complete, Kill };
  void On(Moment moment, Callback<> callback) const;

  Ref<Motion> _motion;
};

// The settings of a tween or a sequence: Tween::MoveTo(...).SetEase(...).OnComplete(...).
template <class Self>
class TweenSettings : public TweenHandle {
 public:
  // The default is OutQuad for a tween, and Linear for a sequence as a whole.
  Self SetEase(Ease ease, float overshoot = UsualOvershoot) const { return EaseBy(ease, overshoot), Me(); }
  // The curve is stretched to the length of the tween. Its value 0 is the start, 1 the end.
  Self SetEase(Curve curve) const { return EaseBy(std::move(curve)), Me(); }
  // -1 is endless.
  Self SetLoops(int count, Loop loop = Loop::Restart) const { return LoopFor(count, loop), Me(); }
  Self SetTimeScale(float scale) const { return ScaleTime(scale), Me(); }
  // After its end the tween stays, paused, so that `Restart` can play it again. It is over only after `Kill`: until
  // then OnKill does not run, and `co_await` goes on waiting.
  Self Keep() const { return KeepAfterEnd(), Me(); }

  // Called when it first runs.
  Self OnStart(Callback<> callback) const { return On(Moment::Start, std::move(callback)), Me(); }
  // Called after each change.
  Self OnUpdate(Callback<> callback) const { return On(Moment::Update, std::move(callback)), Me(); }
  // Called when it has come to its end, not when it was killed.
  Self OnComplete(Callback<> callback) const { return On(Moment::Complete, std::move(callback)), Me(); }
  // Called exactly once at the end, after OnComplete, or when it is killed.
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

// Changes one value over some time. A tween starts by itself in this frame or the next, and inside a sequence when its
// time comes. It reads the start value then. It ends without an error when its target is destroyed, and goes on while
// the target is switched off.
class Tween : public TweenSettings<Tween> {
 public:
  Tween() = default;
  Tween(const TweenHandle& handle) : TweenSettings(handle) {}  // a sequence, too, can be kept as a Tween

  // `to` is added to the start value.
  Tween SetRelative() const;

  // MoveTo leads to a place in the world, MoveLocalTo to one relative to the parent.
  static Tween MoveTo(SceneObject& target, Vec3 to, float seconds);
  static Tween MoveTo(SceneObject& target, Axis axis, float to, float seconds);
  static Tween MoveLocalTo(SceneObject& target, Vec3 to, float seconds);
  static Tween MoveLocalTo(SceneObject& target, Axis axis, float to, float seconds);
  // Moves the object along straight lines through all points. The ease acts on the whole way.
  static Tween Follow(SceneObject& target, std::vector<Vec3> points, float seconds);
  static Tween ScaleTo(SceneObject& target, Vec3 to, float seconds);
  static Tween ScaleTo(SceneObject& target, float to, float seconds) { return ScaleTo(target, Vec3(to), seconds); }
  // Turns the object to this rotation on the shortest way.
  static Tween TurnTo(SceneObject& target, const Quat& to, float seconds);
  static Tween TurnLocalTo(SceneObject& target, const Quat& to, float seconds);
  // Turns the object about its own axes, or one of them. More than 360 degrees turn it several times.
  static Tween TurnBy(SceneObject& target, Vec3 degrees, float seconds);
  static Tween TurnAbout(SceneObject& target, Vec3 localAxis, float degrees, float seconds);
  // Shakes the local position, or the local angles, and ends where it began.
  static Tween Shake(SceneObject& target, const ShakeStyle& style, float seconds);
  static Tween ShakeTurn(SceneObject& target, const ShakeStyle& style, float seconds);

  // For sprites and texts.
  template <class R>
  static Tween FadeTo(R& renderer, float alpha, float seconds) {
    return To(&renderer, [&renderer] { return renderer.Alpha(); }, [&renderer](float a) { renderer.SetAlpha(a); },
              alpha, seconds);
  }
  template <class R>
  static Tween ColourTo(R& renderer, Colour colour, float seconds) {
    return To(&renderer, [&renderer] { return renderer.Colour(); }, [&renderer](Colour c) { renderer.SetColour(c); },
              colour, seconds);
  }

  // Anything else: a float, int, Vec2, Vec3, Vec4, Quat or Colour that `get` reads and `set` writes. Ends with `owner`.
  template <class G, class S, class T = std::decay_t<std::invoke_result_t<G>>>
  static Tween To(Life* owner, G get, S set, std::type_identity_t<T> to, float seconds,
                  std::source_location place = std::source_location::current()) {
    const Tween made = Change<T>(owner, std::move(get), std::move(set), to, seconds);
    made.SetPlace(place);
    return made;
  }

 private:
  template <class T>
  static Tween Change(Life* owner, std::function<T()> get, std::function<void(T)> set, T to, float seconds);
};

// Runs several tweens, sequences and callbacks at set times. A tween that is added no longer runs by itself. The
// sequence starts by itself, as a tween does.
//   _appear = Sequence::Create(this)
//       .Append(Tween::ScaleTo(card, 1.1f, 0.2f))
//       .Join(Tween::FadeTo(*shine, 1, 0.2f))
//       .Call({this, [this] { ShowButton(); }});
class Sequence : public TweenSettings<Sequence> {
 public:
  Sequence() = default;  // none
  // Killed when its owner is destroyed. The owner may be null.
  static Sequence Create(Life* owner = nullptr);

  // Starts this one after all that was added before.
  Sequence Append(const TweenHandle& tween) const;
  // Starts this one together with the one that was added last.
  Sequence Join(const TweenHandle& tween) const;
  Sequence Insert(float at, const TweenHandle& tween) const;
  Sequence Interval(float seconds) const;
  // Callbacks of the same time run in the order in which they were added. In a loop that goes there and back they run
  // only on the way there.
  Sequence Call(Callback<> callback) const;
  Sequence CallAt(float at, Callback<> callback) const;

 private:
  friend class TweenSettings<Sequence>;
  explicit Sequence(const TweenHandle& handle) : TweenSettings(handle) {}
  Timeline* Open() const;
  Sequence Add(double at, const TweenHandle& tween) const;
};
}  // namespace engine
