#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/Single.h"

namespace engine {
// What a routine awaits: `co_await NextFrame()`.
Wait NextFrame();
Wait Seconds(double gameTime);      // of game time; ends in the next frame at the earliest
Wait RealSeconds(double realTime);  // of real time
Wait EndOfFrame();                  // after drawing; a routine that runs there already waits for the next frame
Wait Until(std::function<bool()> condition);  // the condition is asked once in each frame, from the next one on
// Asks the condition several times in each frame (see WaitPhase::Any). Loads, tweens and requests use it, so that the
// routine goes on in the phase in which they end.
Wait WhenOver(std::function<bool()> condition);

enum class RoutineEnd { Completed, Failed, Stopped };

// Settings for the run of a routine. All are optional.
struct RunRules {
  RoutineOwner* Owner = nullptr;  // when it is destroyed, the run ends; when it was destroyed before, none begins
  // Called once at the end, after the routine's local variables were destroyed. `error` says why it has failed.
  std::function<void(RoutineEnd, const std::string& error)> Ended;
};

// A started routine, together with the routines that it awaits.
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
  std::exception_ptr _error;  // the last exception, and the place of the innermost routine that has thrown it
  std::string _errorPlace;
  bool _running = false, _stop = false, _finished = false;
};

// A weak reference to a started routine.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(RoutineRun* run) : _run(run) {}
  bool IsRunning() const { return bool(_run); }
  // The routine may call this itself: it then ends at its next `co_await`.
  void Stop();

 private:
  Ref<RoutineRun> _run;
};

class Routines : public Single<Routines> {
 public:
  ~Routines();
  // Runs the routine up to its first `co_await` before it returns.
  RoutineHandle Start(Routine routine, RunRules rules = {});
  // Ends all runs that were started with this owner.
  void StopAll(const RoutineOwner& owner);
  void Step(WaitPhase phase);

 private:
  std::vector<std::unique_ptr<RoutineRun>> _runs;
};
}  // namespace engine
