#include "engine/tweens/Timeline.h"

#include <algorithm>

namespace engine {
void Timeline::Add(double at, std::unique_ptr<engine::Motion> motion) {
  motion->IsPart = true;
  const auto place =
      std::upper_bound(_parts.begin(), _parts.end(), at, [](double time, const Part& part) { return time < part.At; });
  _lastStart = at;
  _end = std::max(_end, at + motion->Length() / motion->Rules.TimeScale);
  _parts.insert(place, {at, std::move(motion)});
}
void Timeline::AddInterval(double seconds) {
  _lastStart = _end;
  _end += std::max(seconds, 0.0);
}

double Timeline::NextMoment() const {
  const double loopStart = _loop * _end, loopEnd = loopStart + _end;
  if (IsBackwards() || !RunsEvenly()) return loopEnd;
  // At the end of a loop, time must move on a little: only then has the next loop begun, and its moments are known.
  if (_at >= loopEnd - Instant && !IsLastLoop()) return _at + 2 * Instant;
  return loopStart + NextMomentAfter(_now);
}

double Timeline::NextMomentAfter(double time) const {
  double next = _end;
  for (const Part& part : _parts) {
    if (part.At >= next) break;
    if (part.Motion->IsOver() || part.Motion->IsDone()) continue;
    const double moment =
        part.At > time + Instant ? part.At : part.At + part.Motion->NextMoment() / part.Motion->Rules.TimeScale;
    if (moment > time + Instant) next = std::min(next, moment);
  }
  return next;
}

void Timeline::Show(double inLoop, Pace pace) {
  const double time =
      RunsEvenly() ? (IsBackwards() ? _end - inLoop : inLoop) : std::clamp(double(Progress(inLoop)), 0.0, 1.0) * _end;
  if (pace == Pace::Silent || time < _now)
    JumpTo(time);
  else
    RunTo(time, pace);
}

void Timeline::RunTo(double time, Pace pace) {
  const unsigned jumps = _jumps;
  do {
    const double next = std::min(time, NextMomentAfter(_now));
    _now = next;
    for (size_t i = 0; i < _parts.size() && _parts[i].At <= next + Instant; ++i) {
      engine::Motion& motion = *_parts[i].Motion;
      if (motion.IsDone()) continue;
      motion.AdvanceTo(std::max(_parts[i].ToOwnTime(next), 0.0), pace == Pace::FrameEnd && next == time);
      if (jumps != _jumps) return;
    }
  } while (_now < time);
}

// Several parts may change the same thing. Those that begin later are rewound from last to first, so that the value
// from before all of them remains. The others are shown from first to last, so that the latest one counts.
void Timeline::JumpTo(double time) {
  _now = time;
  for (auto part = _parts.rbegin(); part != _parts.rend(); ++part)
    if (part->At >= time) part->Motion->Rewind();
  for (const Part& part : _parts)
    if (part.At < time) part.Motion->ShowAt(std::min(part.ToOwnTime(time), part.Motion->Length()));
}

void Timeline::EndParts() {
  for (size_t i = 0; i < _parts.size(); ++i) _parts[i].Motion->End();
}
void Timeline::EndAllOf(const Life& target) {
  Motion::EndAllOf(target);
  for (size_t i = 0; i < _parts.size(); ++i) _parts[i].Motion->EndAllOf(target);
}
}  // namespace engine
