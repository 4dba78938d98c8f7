/*
 * Forwards the calls of tween handles to the motion behind them and builds sequences. A handle
 * looks its motion up anew for each call, so a call after the end has no effect. Adding to a
 * sequence takes the motion out of `Tweens` and hands it to the timeline, which then owns it and
 * moves it. Loops and time scale must be set before that, because the timeline works out its own
 * end from them at once.
 */
#include "engine/tweens/Tween.h"

#include "engine/tweens/Timeline.h"
#include "engine/tweens/Tweens.h"

namespace engine {
TweenHandle::TweenHandle(Motion* motion) : _motion(motion) {}

bool TweenHandle::IsPlaying() const {
  const Motion* motion = _motion.Get();
  // A kept motion pauses itself when it finishes, so it can be active without playing.
  return motion && !motion->Rules.IsPaused;
}
float TweenHandle::Duration() const {
  const Motion* motion = _motion.Get();
  return motion ? float(motion->Length() / motion->Rules.TimeScale) : 0;
}

void TweenHandle::Pause() const {
  if (Motion* motion = _motion.Get()) motion->Rules.IsPaused = true;
}
void TweenHandle::Play() const {
  if (Motion* motion = _motion.Get()) motion->Rules.IsPaused = false;
}
void TweenHandle::Restart() const {
  if (Motion* motion = _motion.Get()) motion->Restart();
}
void TweenHandle::Complete() const {
  if (Motion* motion = _motion.Get()) motion->Complete();
}
void TweenHandle::Kill() const {
  if (Motion* motion = _motion.Get()) motion->End();
}
void TweenHandle::StopAfterLoop() const {
  if (Motion* motion = _motion.Get()) motion->StopAfterLoop();
}

TweenHandle::End TweenHandle::operator co_await() const {
  // The wait holds its own copy of the weak reference, so the handle may go away meanwhile. A
  // motion that is already over does not suspend the caller at all.
  return {WhenOver([motion = _motion] { return !motion; }), !_motion};
}

void TweenHandle::EaseBy(Ease ease, float overshoot) const {
  Motion* motion = _motion.Get();
  if (!motion) return;
  motion->Rules.Ease = ease;
  motion->Rules.Overshoot = overshoot;
  // A curve with keys would win over the ease, so it has to go.
  motion->Rules.Curve = {};
}
void TweenHandle::EaseBy(Curve curve) const {
  if (Motion* motion = _motion.Get()) motion->Rules.Curve = std::move(curve);
}
void TweenHandle::LoopFor(int count, Loop loop) const {
  Motion* motion = _motion.Get();
  if (!motion) return;
  motion->Rules.Loops = count;
  motion->Rules.Loop = loop;
}
void TweenHandle::ScaleTime(float scale) const {
  if (Motion* motion = _motion.Get()) motion->Rules.TimeScale = scale;
}
void TweenHandle::KeepAfterEnd() const {
  if (Motion* motion = _motion.Get()) motion->Rules.IsKept = true;
}
void TweenHandle::SetPlace(const std::source_location& place) const {
  if (Motion* motion = _motion.Get()) motion->Place = place;
}
void TweenHandle::On(Moment moment, Callback<> callback) const {
  if (Motion* motion = _motion.Get()) motion->On(moment, std::move(callback));
}

Sequence Sequence::Create(Life* owner) {
  return Sequence(TweenHandle(Tweens::Instance().Add(std::make_unique<Timeline>(owner))));
}

Timeline* Sequence::Open() const {
  // The cast holds because only `Create` makes a sequence from a new motion, and that is a
  // timeline.
  auto* timeline = static_cast<Timeline*>(_motion.Get());
  Assert(!timeline || !timeline->IsPart, "a sequence is finished before it becomes a part of another");
  return timeline;
}
Sequence Sequence::Add(double at, const TweenHandle& tween) const {
  Timeline* timeline = Open();
  Motion* motion = tween._motion.Get();
  if (!timeline || !motion) return *this;
  Assert(motion != timeline, "a sequence cannot be its own part");
  // The timeline divides the length by the time scale to place the end: 2 seconds at scale 0.5
  // take up 4.
  Assert(!motion->IsEndless() && motion->Rules.TimeScale > 0, "a part of a sequence must come to an end");
  timeline->Add(at, Tweens::Instance().Take(*motion));
  return *this;
}

Sequence Sequence::Append(const TweenHandle& tween) const {
  const Timeline* timeline = Open();
  // This is the latest end of all parts, not the end of the last one added. After parts that end
  // at 5 and at 3, the next starts at 5.
  return Add(timeline ? timeline->LoopTime() : 0, tween);
}
Sequence Sequence::Join(const TweenHandle& tween) const {
  const Timeline* timeline = Open();
  return Add(timeline ? timeline->LastStart() : 0, tween);
}
Sequence Sequence::Insert(float at, const TweenHandle& tween) const {
  return Add(std::max(at, 0.f), tween);
}
Sequence Sequence::Interval(float seconds) const {
  // An interval also counts as the last start: after an end at 3, `Interval(2)` lets `Join` start
  // at 3 and `Append` at 5.
  if (Timeline* timeline = Open()) timeline->AddInterval(seconds);
  return *this;
}

// A tween that changes nothing and takes no time.
static Tween AtOnce(Callback<> callback) {
  // With no length it completes as soon as it is advanced, and what is appended next starts at the
  // same time.
  Motion* motion = Tweens::Instance().Add(std::make_unique<TweenMotion>(nullptr, 0, nullptr));
  return Tween(motion).OnComplete(std::move(callback));
}
Sequence Sequence::Call(Callback<> callback) const {
  return Append(AtOnce(std::move(callback)));
}
Sequence Sequence::CallAt(float at, Callback<> callback) const {
  return Insert(at, AtOnce(std::move(callback)));
}
}  // namespace engine
