#pragma once
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

namespace engine {
// A function that is kept and called later. Callback{owner, lambda} does nothing once the owner is destroyed. A lambda
// without captures needs no owner. When the function throws, the callback logs the error with the class of the owner
// and the place where the callback was made, and the caller goes on. Copies share the captured values, which live until
// the call is over, even when the function replaces its own callback.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class F>
    requires std::is_empty_v<F> && std::is_invocable_v<F, A...>
  Callback(F call, std::source_location place = std::source_location::current())
      : _kept(std::make_shared<Kept>([call](A... a) { call(a...); }, nullptr, place)) {}
  template <class F>
    requires std::is_invocable_v<F, A...>
  Callback(Life* owner, F call, std::source_location place = std::source_location::current())
      : _kept(std::make_shared<Kept>(WhileAlive(owner, std::move(call)), owner ? &typeid(*owner) : nullptr, place)) {}

  explicit operator bool() const { return bool(_kept); }
  void operator()(A... a) const {
    if (const auto kept = _kept)
      Guarded([&] { return PlaceText("callback", kept->Owner, kept->Place); }, [&] {
        AssertMainThread();
        kept->Call(a...);
      });
  }

 private:
  template <class F>
  static auto WhileAlive(Ref<Life> owner, F call) {
    return [owner, call = std::move(call)](A... a) mutable {
      if (owner) call(a...);
    };
  }
  struct Kept {
    Kept(std::function<void(A...)> call, const std::type_info* owner, const std::source_location& place)
        : Call(std::move(call)), Owner(owner), Place(place) {}
    std::function<void(A...)> Call;
    const std::type_info* Owner;
    std::source_location Place;
  };
  std::shared_ptr<Kept> _kept;
};
}  // namespace engine
