#pragma once
#include <functional>
#include <list>

#include "engine/tweens/Tween.h"

namespace engine {
// The running object behind a tween or a sequence; game code has a TweenHandle to it. A motion counts its time from its
// own start. Each frame moves the motions that are not part of a sequence, and a sequence moves its parts.
//
// Callbacks may kill, complete or restart any motion, also those whose code is running. Therefore code that has called
// a callback must check whether `_jumps` has changed, and return then, because the callback has already moved the
// motion. The memory of an ended motion stays until all motions have had their turn.
class Motion : public Life {
 public:
  // Two times that are this close count as the same, because sums of frame times are not exact.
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
  // The code that has made this tween, for the log. Only Tween::To sets it: other tweens call no code of the game.
  std::source_location Place = std::source_location::current();

  Motion(Life* target, Ease ease) : _target(target), _hasTarget(target) { Rules.Ease = ease; }

  virtual double LoopTime() const = 0;
  bool IsEndless() const { return Rules.Loops < 0 && LoopTime() > 0; }
  // The time of all loops. Endless ones count once.
  double Length() const { return LoopTime() * std::max(Rules.Loops, 1); }
  // The time of the next callback or end of a part, at most the end of the motion.
  virtual double NextMoment() const { return Length(); }

  // Moves the motion on by one frame. Not for parts of a sequence.
  void Step(double seconds);
  // Moves the motion on to the time `at`. `isFrameEnd` is false when this frame will move it further.
  void AdvanceTo(double at, bool isFrameEnd);
  // Goes back to the start without any callback. The start values are not read again.
  void Rewind();
  // Shows the state at this time without any callback. Does nothing when the motion has never run.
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
  std::string LogName() const;
  enum class Pace { Silent, Passing, FrameEnd };
  // Reads the start values.
  virtual void Begin() {}
  // Shows the state that many seconds after the start of a loop.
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

// A tween. `begin` is called once, when the tween first runs. It reads the start value and returns the function that
// shows each state of progress. Without `begin` nothing changes, but callbacks run in time.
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
