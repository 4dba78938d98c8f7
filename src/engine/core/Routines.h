#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/Single.h"

namespace engine {
// What a routine awaits: `co_await NextFrame()`.
Wait NextFrame();
Wait Seconds(double gameTime);                // never over before the next frame
Wait RealSeconds(double realTime);            // the same by the real clock
Wait EndOfFrame();                            // after drawing; during that phase it means the next frame's end
Wait Until(std::function<bool()> condition);  // asked once per frame, first in the next one
// For what ends in a phase of its own (a load, a tween, a request): goes on in that phase.
Wait WhenOver(std::function<bool()> condition);

enum class RoutineEnd { Completed, Failed, Stopped };

// How a routine is run. All of it is optional.
struct RunRules {
  RoutineOwner* Owner = nullptr;  // ends the run when it goes; one that has gone lets none begin
  // Called once, after the routine's locals are gone; `error` says why it failed.
  std::function<void(RoutineEnd, const std::string& error)> Ended;
};

// One started routine with all that it awaits.
class RoutineRun : public Life {
 public:
  RoutineRun(Routine root, RunRules rules);

 private:
  friend class Routines;
  friend class Routine;
  friend class RoutineHandle;
  friend class Routine::promise_type;
  friend class RoutineOwner;

  void Step(WaitPhase phase);
  void StepOnce(Routine::promise_type* frame);
  void Unwind();
  void RequestStop();
  void Finish(RoutineEnd end, const std::string& error = {});
  std::string PlaceOf(const Routine::promise_type& frame, std::string_view what) const;

  Routine _root;
  const Ref<RoutineOwner> _owner;
  const bool _isOwned;
  std::function<void(RoutineEnd, const std::string& error)> _ended;
  Routine::promise_type* _leaf;
  Wait _wait;
  std::exception_ptr _error;  // the newest one, and the innermost routine that it came from
  std::string _errorPlace;
  bool _running = false, _stop = false, _finished = false;
};

// Refers weakly to a started routine.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(RoutineRun* run) : _run(run) {}
  bool IsRunning() const { return bool(_run); }
  // Also from inside the routine's own step: it then ends at its next wait.
  void Stop();

 private:
  Ref<RoutineRun> _run;
};

class Routines : public Single<Routines> {
 public:
  ~Routines();
  // The first step runs inside the call.
  RoutineHandle Start(Routine routine, RunRules rules = {});
  // Ends those that were started for this owner.
  void StopAll(const RoutineOwner& owner);
  void Step(WaitPhase phase);

 private:
  std::vector<std::unique_ptr<RoutineRun>> _runs;
};
}  // namespace engine
