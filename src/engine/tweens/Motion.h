#pragma once
#include <functional>
#include <list>

#include "engine/tweens/Tween.h"

namespace engine {
// What runs behind the handles. A motion counts its time from its own start; the phase of tweens moves the outermost
// ones on, and each sequence its parts.
//
// Callbacks may kill, complete or restart any motion, also those whose code is running. Therefore everybody who has
// called something asks afterwards whether `_jumps` has changed, and then leaves the work to whoever changed it. The
// memory of an ended motion stays until the phase is over.
class Motion : public Life {
 public:
  // Moments so close together are the same: frame times do not add up exactly.
  static constexpr double Instant = 1e-5;

  struct Settings {
    engine::Ease Ease = Ease::OutQuad;
    float Overshoot = UsualOvershoot;
    engine::Curve Curve{};  // instead of the ease, when it has keys
    int Loops = 1;          // endless below 0
    engine::Loop Loop = Loop::Restart;
    float TimeScale = 1;
    bool IsKept = false, IsPaused = false, IsRelative = false;
  };
  Settings Rules;
  bool IsPart = false;  // of a sequence

  Motion(Life* target, Ease ease) : _target(target), _hasTarget(target) { Rules.Ease = ease; }

  virtual double LoopTime() const = 0;
  bool IsEndless() const { return Rules.Loops < 0 && LoopTime() > 0; }
  // Of all loops; endless ones count once.
  double Length() const { return LoopTime() * std::max(Rules.Loops, 1); }
  // The next time at which something happens that others may notice; never later than the end.
  virtual double NextMoment() const { return Length(); }

  // Moves a motion that is part of no sequence on by one frame.
  void Step(double seconds);
  // Whose time has come to `at`. `isFrameEnd`: time stops there for this frame.
  void AdvanceTo(double at, bool isFrameEnd);
  // Goes back to the state before the first run, without any callback. Start values stay known.
  void Rewind();
  // Shows the state at that time, without any callback. Only for motions that have run before.
  void ShowAt(double at);

  void Restart();
  void Complete();
  void End();
  void StopAfterLoop() { Rules.Loops = _loop + 1; }
  virtual void EndAllOf(const Life& target);

  using Moment = TweenHandle::Moment;
  void On(Moment moment, Callback<> callback) { _callbacks.push_back({moment, std::move(callback)}); }

  bool IsOver() const { return _over; }
  bool IsDone() const { return _done; }

 protected:
  enum class Pace { Silent, Passing, FrameEnd };
  // Reads the start values.
  virtual void Begin() {}
  // Shows how it is that many seconds into a loop.
  virtual void Show(double inLoop, Pace pace) = 0;
  virtual void EndParts() {}
  float Progress(double inLoop) const;
  bool IsBackwards() const { return Rules.Loop == Loop::ThereAndBack && _loop % 2 == 1; }
  bool IsLastLoop() const { return !IsEndless() && _loop + 1 >= Rules.Loops; }

  double _at = 0;
  int _loop = 0;
  unsigned _jumps = 0;

 private:
  void Finish();
  void Tell(Moment moment);

  const Ref<Life> _target;
  const bool _hasTarget;
  bool _begun = false, _done = false, _over = false, _tellsUpdate = false;
  struct Listener {
    Moment When;
    Callback<> Call;
  };
  std::list<Listener> _callbacks;  // a list, because callbacks may add others
};

// Changes one thing. `begin` is asked once, when the tween first runs, and gives what shows each state of progress.
// Without it nothing changes, but the callbacks run in time.
class TweenMotion : public Motion {
 public:
  using Course = std::function<void(float progress)>;
  using Start = std::function<Course(bool isRelative)>;
  TweenMotion(Life* target, double seconds, Start begin, Ease ease = Ease::OutQuad)
      : Motion(target, ease), _seconds(std::max(0.0, seconds)), _start(std::move(begin)) {}
  double LoopTime() const override { return _seconds; }

 protected:
  void Begin() override {
    if (_start) _course = _start(Rules.IsRelative);
  }
  void Show(double inLoop, Pace pace) override;

 private:
  const double _seconds;
  Start _start;
  Course _course;
};
}  // namespace engine
