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

// A routine is a function that can wait in its middle, as with `co_await Seconds(1)`, and goes on in a later frame. It
// is a coroutine, and only the scheduler (Routines.h) resumes it. A routine must take its arguments by value, and a
// lambda that is a routine must not capture anything. The compiler checks both.
namespace engine {
class RoutineOwner;
class RoutineRun;

// Thrown where a routine awaits another one that has ended early, because that one was stopped or its owner destroyed.
struct RoutineStopped : Gone {
  RoutineStopped() : Gone("what was waited for has ended") {}
};

// The phase of a frame in which the scheduler asks whether a wait is over.
enum class WaitPhase {
  Routines,    // once per frame, after the components' updates
  EndOfFrame,  // after drawing
  Any          // after network, tweens and animators, because loads, requests and tweens end in different phases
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

    RoutineOwner* Owner = nullptr;   // the object whose member function this routine is
    promise_type* Parent = nullptr;  // the routine that awaits this one
    Routine* Holder = nullptr;
    RoutineRun* In = nullptr;
    bool Dead = false;
    std::exception_ptr Error;
    std::source_location Place;  // of the last `co_await`; before that, of the function
  };

  explicit Routine(promise_type* frame) : Frame(frame) { frame->Holder = this; }
  Routine(Routine&& other) noexcept : Frame(std::exchange(other.Frame, nullptr)) {
    if (Frame) Frame->Holder = this;
  }
  Routine& operator=(Routine&&) = delete;
  ~Routine() { Drop(); }
  void Drop();

  // An awaited routine starts at once. When it ends without a wait, the caller goes on in the same frame.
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

// Base of components and services, whose member functions may be routines. These routines end when the object is
// destroyed.
class RoutineOwner : public Life {
 public:
  ~RoutineOwner() override;
  // Ends all routines that are member functions of this object. One that is just running ends at its next `co_await`.
  void EndRoutines();

 private:
  friend class Routine::promise_type;
  std::vector<Routine::promise_type*> _frames;
};

namespace checks {
template <class A>
concept KeptByValue = !std::is_reference_v<A> && !std::is_same_v<A, std::string_view>;
// The type of a lambda is not complete inside its own body.
template <class A>
concept Complete = requires { sizeof(std::remove_cvref_t<A>); };
template <class A>
struct IsSelf : std::true_type {};
template <class A>
  requires Complete<A>
struct IsSelf<A> : std::is_base_of<RoutineOwner, std::remove_cvref_t<A>> {};
template <class... A>
struct KeepsArguments : std::true_type {};
template <class A, class... B>
struct KeepsArguments<A, B...> : std::bool_constant<(KeptByValue<A> || IsSelf<A>::value) && (KeptByValue<B> && ...)> {};

// The compiler makes the destructor at the end of the file, where the type of the lambda is complete.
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
