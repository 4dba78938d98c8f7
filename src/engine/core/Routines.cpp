#include "engine/core/Routines.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace engine {
using Handle = std::coroutine_handle<Routine::promise_type>;

void Routine::Drop() {
  if (auto* frame = std::exchange(Frame, nullptr)) Handle::from_promise(*frame).destroy();
}

// The loop in RoutineRun::Step goes on with the awaited routine, so that deep nesting needs no deep stack.
void Routine::Enter(promise_type& parent) {
  Assert(parent.In, "a routine awaits another before it was started");
  if (!Frame) return;  // its owner was destroyed before the wait: `await_resume` throws
  Frame->Parent = &parent;
  Frame->In = parent.In;
  parent.In->_leaf = Frame;
}

void Routine::promise_type::Bind(RoutineOwner& owner) {
  Owner = &owner;
  owner._frames.push_back(this);
}
void Routine::promise_type::Suspend(Wait wait) {
  In->_wait = std::move(wait);
}
Routine::promise_type::~promise_type() {
  if (Owner) std::erase(Owner->_frames, this);
}

RoutineOwner::~RoutineOwner() {
  EndRoutines();
}
void RoutineOwner::EndRoutines() {
  while (!_frames.empty()) {
    auto* frame = _frames.back();
    _frames.pop_back();
    frame->Owner = nullptr;
    frame->Dead = true;
    if (frame->In)
      frame->In->Unwind();
    else
      frame->Holder->Drop();
  }
}

RoutineRun::RoutineRun(Routine root, RunRules rules)
    : _root(std::move(root)),
      _owner(rules.Owner),
      _isOwned(rules.Owner),
      _ended(std::move(rules.Ended)),
      _leaf(_root.Frame) {
  if (_leaf) _leaf->In = this;
}

// Ends the outermost routine whose owner is destroyed, with all routines that it awaits. The routine that awaited it
// goes on with an exception. A coroutine can be destroyed only while it waits, so a running one is destroyed after its
// step.
void RoutineRun::Unwind() {
  if (_running || _finished) return;
  const auto drop = [this](Routine& routine) {  // destructors of local variables may stop this very run
    _running = true;
    routine.Drop();
    _running = false;
  };
  if (_stop || (_isOwned && !_owner)) {
    drop(_root);
    return Finish(RoutineEnd::Stopped);
  }
  Routine::promise_type* dead = nullptr;
  for (auto* frame = _leaf; frame; frame = frame->Parent)
    if (frame->Dead) dead = frame;
  if (!dead) return;
  _wait = {};
  if (dead->Parent) {
    _leaf = dead->Parent;
    drop(*dead->Holder);
  } else {
    drop(_root);
    Finish(RoutineEnd::Stopped);
  }
}

std::string RoutineRun::PlaceOf(const Routine::promise_type& frame, std::string_view what) const {
  const RoutineOwner* owner = frame.Owner ? frame.Owner : _owner.Get();
  return PlaceText(what, owner ? &typeid(*owner) : nullptr, frame.Place);
}

void RoutineRun::RequestStop() {
  _stop = true;
  Unwind();
}

void RoutineRun::Finish(RoutineEnd end, const std::string& error) {
  if (std::exchange(_finished, true)) return;
  _wait = {};
  EndLife();
  // The callback is destroyed after the call. Both may start or stop other routines.
  if (const auto ended = std::exchange(_ended, nullptr)) Guarded("end of a routine", [&] { ended(end, error); });
}

void RoutineRun::Step(WaitPhase phase) {
  if (_running || _finished) return;
  Unwind();
  if (_finished || _wait.Phase != phase) return;
  if (_wait.Over) {
    bool over = true;
    if (!Guarded([&] { return PlaceOf(*_leaf, "condition of a routine"); }, [&] { over = _wait.Over(); })) {
      _stop = true;
      return Unwind();
    }
    if (!over) return;
  }
  _wait = {};
  while (!_finished && !_wait.Over) StepOnce(_leaf);
}

void RoutineRun::StepOnce(Routine::promise_type* frame) {
  const auto handle = Handle::from_promise(*frame);
  _running = true;
  handle.resume();
  _running = false;
  const bool done = handle.done();
  if (done && frame->Error && frame->Error != _error) {
    _error = frame->Error;
    _errorPlace = PlaceOf(*frame, "routine");
  }
  // A routine that was stopped in its last step has still completed.
  if (!done || frame->Parent || frame->Error) Unwind();
  if (_finished || !done || _leaf != frame) return;
  if (frame->Parent) {
    _leaf = frame->Parent;
    return;
  }
  const RoutineEnd end = frame->Error ? RoutineEnd::Failed : RoutineEnd::Completed;
  std::string error;
  if (frame->Error) try {
      std::rethrow_exception(frame->Error);
    } catch (const RoutineStopped&) {
      error = "what it waited for has ended";
    } catch (...) {
      error = CaughtText();
      Log::Error("{}: {}", _errorPlace, error);
    }
  _root.Drop();
  Finish(end, error);
}

void RoutineHandle::Stop() {
  if (auto* run = _run.Get()) run->RequestStop();
}

RoutineHandle Routines::Start(Routine routine, RunRules rules) {
  auto* run = _runs.emplace_back(std::make_unique<RoutineRun>(std::move(routine), std::move(rules))).get();
  RoutineHandle handle(run);
  if (run->_leaf)
    run->Step(WaitPhase::Routines);
  else
    run->Finish(RoutineEnd::Stopped);
  return handle;
}

void Routines::StopAll(const RoutineOwner& owner) {
  for (size_t i = 0; i < _runs.size(); ++i)
    if (_runs[i]->_owner == &owner) _runs[i]->RequestStop();
}

void Routines::Step(WaitPhase phase) {
  // Runs that start during this loop have done their first step already.
  for (size_t i = 0, count = _runs.size(); i < count; ++i) _runs[i]->Step(phase);
  std::erase_if(_runs, [](auto& run) { return run->_finished && !run->_running; });
}

// A routine that ends here may start or stop others, so the list can change.
Routines::~Routines() {
  for (size_t i = 0; i < _runs.size(); ++i) _runs[i]->RequestStop();
}

namespace {
// Asks the condition from the next frame on.
std::function<bool()> Later(std::function<bool()> condition) {
  return [frame = Clock::Instance().FrameNumber(), condition = std::move(condition)] {
    return Clock::Instance().FrameNumber() > frame && condition();
  };
}
}  // namespace
Wait NextFrame() {
  return {[frame = Clock::Instance().FrameNumber()] { return Clock::Instance().FrameNumber() > frame; }};
}
Wait Seconds(double gameTime) {
  return {Later([at = Clock::Instance().GameTime() + gameTime - 1e-6] { return Clock::Instance().GameTime() >= at; })};
}
Wait RealSeconds(double realTime) {
  return {Later([at = Clock::Instance().RealTime() + realTime - 1e-6] { return Clock::Instance().RealTime() >= at; })};
}
Wait EndOfFrame() {
  return {[] { return true; }, WaitPhase::EndOfFrame};
}
Wait Until(std::function<bool()> condition) {
  return {Later(std::move(condition))};
}
Wait WhenOver(std::function<bool()> condition) {
  return {std::move(condition), WaitPhase::Any};
}
}  // namespace engine
