#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/core/Routines.h"
#include "foundation/Namespace.h"

namespace game {
// How the work behind a result has ended; see StepwiseResult. All copies share one state.
class StepwiseOutcome {
 public:
  bool IsCompleted() const { return _state->IsCompleted; }
  // Empty after a success.
  const std::string& Error() const { return _state->Error; }
  // Raised when the work was killed or has failed.
  Event<>& OnKillAction() const { return _state->OnKillAction; }
  // Ends the wait without a result. The reason is appended to the error as it is.
  void StepwiseKilled(std::string_view reason = "Killed") const {
    _state->IsCompleted = true;
    _state->Error += reason;
    _state->OnKillAction();
  }

 protected:
  struct State {
    virtual ~State() = default;
    bool IsCompleted = false;
    std::string Error;
    Event<> OnKillAction;
  };
  explicit StepwiseOutcome(std::shared_ptr<State> state) : _state(std::move(state)) {}
  std::shared_ptr<State> _state;
};

// Through this a routine hands back what it found, because routines return nothing:
//   Routine AskServer(StepwiseResult<bool> answer);  // ends with answer.SetResult(true)
//
//   StepwiseResult<bool> answer;
//   co_await AskServer(answer);
//   if (answer.Error().empty() && answer.Result()) ...
template <class T>
class StepwiseResult : public StepwiseOutcome {
 public:
  StepwiseResult() : StepwiseOutcome(std::make_shared<Holder>()) {}
  // The default value until there is a result.
  const T& Result() const { return static_cast<const Holder&>(*_state).Value; }
  void SetResult(T value) const {
    static_cast<Holder&>(*_state).Value = std::move(value);
    _state->IsCompleted = true;
  }

 private:
  struct Holder : State {
    T Value{};
  };
};

// Waits for the result that a callback brings: co_await Answered(result);
inline Routine Answered(StepwiseOutcome result) {
  while (!result.IsCompleted()) co_await NextFrame();
}
}  // namespace game
