/*
 * Carries a motion through its loops and tells its callbacks. `Step` scales the frame time, and
 * `AdvanceTo` begins the motion once, shows the end of each loop it passes, then tells of the
 * update and finishes. `Rewind` and `ShowAt` move it silently. Rewinding, finishing and ending
 * raise `_jumps`, which makes an interrupted `AdvanceTo` return.
 */
#include "engine/tweens/Motion.h"

#include <algorithm>
#include <cmath>

namespace engine {
void Motion::Step(double seconds) {
  if (_hasTarget && !_target) return End();
  if (!Rules.IsPaused && !_done) AdvanceTo(_at + seconds * Rules.TimeScale, true);
}

void Motion::AdvanceTo(double at, bool isFrameEnd) {
  if (_over) return;
  if (_hasTarget && !_target) return End();
  const unsigned jumps = _jumps;
  if (!std::exchange(_begun, true)) {
    if (!Guarded([this] { return LogName(); }, [this] { Begin(); })) return End();
    Tell(Moment::Start);
    if (jumps != _jumps) return;
  }
  const double loopTime = LoopTime();
  // Three loops without length start at index 2, the last one, so the motion can finish in this
  // call.
  if (loopTime <= 0) _loop = std::max(Rules.Loops, 1) - 1;  // nothing to see between the loops
  bool ends;
  while (true) {
    const double inLoop = at - _loop * loopTime;
    ends = inLoop >= loopTime - Instant;
    Show(ends ? loopTime : inLoop, isFrameEnd ? Pace::FrameEnd : Pace::Passing);
    if (jumps != _jumps) return;
    // At the very end of a loop the next one has not yet begun.
    if (!ends || IsLastLoop() || inLoop <= loopTime + Instant) break;
    ++_loop;
    if (Rules.Loop == Loop::Restart) Show(0, Pace::Silent);
  }
  _at = at;
  const bool finishes = ends && IsLastLoop();
  // The flag keeps an update callback that advances this same motion from being called again
  // inside itself.
  if ((isFrameEnd || finishes) && !std::exchange(_tellsUpdate, true)) {
    Tell(Moment::Update);
    _tellsUpdate = false;
  }
  if (jumps == _jumps && finishes) Finish();
}

void Motion::Finish() {
  _done = true;
  const unsigned jumps = ++_jumps;
  if (Rules.IsKept) Rules.IsPaused = true;
  Tell(Moment::Complete);
  // A part is not ended, because its sequence may rewind it for another loop.
  if (jumps == _jumps && !Rules.IsKept && !IsPart) End();
}

void Motion::End() {
  // Set before the callbacks run, so a kill from within one of them does nothing more.
  if (std::exchange(_over, true)) return;
  ++_jumps;
  EndLife();
  EndParts();
  Tell(Moment::Kill);
}

void Motion::Tell(Moment moment) {
  for (const Listener& listener : _callbacks)
    if (listener.When == moment) listener.Call();
}

void Motion::Rewind() {
  ++_jumps;
  ShowAt(0);
  _done = false;
}

void Motion::ShowAt(double at) {
  if (!_begun || _over || (_hasTarget && !_target)) return;
  const double loopTime = LoopTime();
  _at = at;
  _done = at >= Length() - Instant;
  // With 2 loops of 1 second, time 2 would give loop 2. The clamp makes it loop 1, shown at its
  // full second.
  _loop = loopTime > 0 ? std::clamp(int(at / loopTime), 0, std::max(Rules.Loops, 1) - 1) : 0;
  Show(std::min(at - _loop * loopTime, loopTime), Pace::Silent);
}

void Motion::Restart() {
  Rewind();
  Rules.IsPaused = false;
}

void Motion::Complete() {
  if (_done) return;
  // An endless motion has no last loop, so the present one becomes it.
  if (IsEndless()) StopAfterLoop();
  AdvanceTo(Length(), true);
}

std::string Motion::LogName() const {
  const Life* target = _target.Get();
  return PlaceText("tween", target ? &typeid(*target) : nullptr, Place);
}

void Motion::EndAllOf(const Life& target) {
  if (_hasTarget && _target == &target) End();
}

float Motion::Progress(double inLoop) const {
  const double loopTime = LoopTime();
  float time = loopTime > 0 ? float(inLoop / loopTime) : 1;
  if (IsBackwards()) time = 1 - time;
  return Rules.Curve.Keys().empty() ? Eased(Rules.Ease, time, Rules.Overshoot)
                                    : Rules.Curve.At(time * Rules.Curve.EndTime());
}

void TweenMotion::Show(double inLoop, Pace) {
  if (_course && !Guarded([this] { return LogName(); }, [&] { _course(Progress(inLoop)); })) End();
}
}  // namespace engine
