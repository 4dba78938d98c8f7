#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"

// Routines: functions that wait in their middle, as `co_await Seconds(1)`, and go on in a later frame. They are
// coroutines whose every wait lies with the scheduler (Routines.h), which alone resumes them. A routine takes its
// arguments by value, and a lambda routine captures nothing; both are checked when compiling.
namespace engine {
class RoutineOwner;
class RoutineRun;

// Somebody waited for a routine that ended early, because its owner went or it was stopped.
struct RoutineStopped : Gone {
  RoutineStopped() : Gone("what was waited for has ended") {}
};

// In which phase of a frame a wait is looked at.
enum class WaitPhase {
  Routines,    // once per frame, after the components' updates
  EndOfFrame,  // after drawing
  Any          // after each phase: for loads, tweens and requests, which end in a phase of their own
};

struct Wait {
  std::function<bool()> Over;
  WaitPhase Phase = WaitPhase::Routines;

  bool await_ready() const noexcept { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> routine, std::source_location place = std::source_location::current()) {
    routine.promise().Place = place;
    routine.promise().Suspend(std::move(*this));
  }
  void await_resume() const noexcept {}
};

class [[nodiscard]] Routine {
 public:
  class promise_type {
   public:
    promise_type() = default;
    template <class Self, class... A>
    explicit promise_type(Self& self, A&...) {
      if constexpr (std::is_base_of_v<RoutineOwner, Self>) Bind(self);
    }
    ~promise_type();
    Routine get_return_object() { return Routine(this); }
    std::suspend_always initial_suspend(std::source_location place = std::source_location::current()) noexcept {
      Place = place;
      return {};
    }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Error = std::current_exception(); }

    void Bind(RoutineOwner& owner);
    void Suspend(Wait wait);

    RoutineOwner* Owner = nullptr;   // whose member this routine is
    promise_type* Parent = nullptr;  // who awaits it
    Routine* Holder = nullptr;
    RoutineRun* In = nullptr;
    bool Dead = false;
    std::exception_ptr Error;
    std::source_location Place;  // where it waited last, or its beginning
  };

  explicit Routine(promise_type* frame) : Frame(frame) { frame->Holder = this; }
  Routine(Routine&& other) noexcept : Frame(std::exchange(other.Frame, nullptr)) {
    if (Frame) Frame->Holder = this;
  }
  Routine& operator=(Routine&&) = delete;
  ~Routine() { Drop(); }
  void Drop();

  // Awaiting a routine runs it within the same run; one that ends in its first step costs no frame.
  bool await_ready() const noexcept { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> parent, std::source_location place = std::source_location::current()) {
    parent.promise().Place = place;
    Enter(parent.promise());
  }
  void await_resume() const {
    if (!Frame) throw RoutineStopped();
    if (Frame->Error) std::rethrow_exception(Frame->Error);
  }

  promise_type* Frame;

 private:
  void Enter(promise_type& parent);
};

// Base of all whose member functions may be routines: components and services. Their routines end with them.
class RoutineOwner : public Life {
 public:
  ~RoutineOwner() override;
  // Ends every routine that stands inside this object, also one that runs right now: it stops at its next wait.
  void EndRoutines();

 private:
  friend class Routine::promise_type;
  std::vector<Routine::promise_type*> _frames;
};

namespace checks {
template <class A>
concept KeptByValue = !std::is_reference_v<A> && !std::is_same_v<A, std::string_view>;
template <class A>
concept Complete = requires { sizeof(std::remove_cvref_t<A>); };  // a lambda is not, inside its own body
template <class A>
struct IsSelf : std::true_type {};
template <class A>
  requires Complete<A>
struct IsSelf<A> : std::is_base_of<RoutineOwner, std::remove_cvref_t<A>> {};
template <class... A>
struct KeepsArguments : std::true_type {};
template <class A, class... B>
struct KeepsArguments<A, B...> : std::bool_constant<(KeptByValue<A> || IsSelf<A>::value) && (KeptByValue<B> && ...)> {};

// Asked at the end of the file, where the lambda's type is complete.
template <class Lambda>
struct LambdaPromise : Routine::promise_type {
  using Routine::promise_type::promise_type;
  ~LambdaPromise() {
    static_assert(std::is_empty_v<std::remove_cvref_t<Lambda>>, "a lambda routine captures nothing: pass arguments");
  }
};
template <class... A>
struct PromiseOf {
  using Type = Routine::promise_type;
};
template <class A, class... B>
  requires(!Complete<A>)
struct PromiseOf<A, B...> {
  using Type = LambdaPromise<A>;
};
}  // namespace checks
}  // namespace engine

template <class... A>
struct std::coroutine_traits<engine::Routine, A...> {
  static_assert(engine::checks::KeepsArguments<A...>::value,
                "a routine outlives its call: it takes arguments by value, and its class is a RoutineOwner");
  using promise_type = typename engine::checks::PromiseOf<A...>::Type;
};
