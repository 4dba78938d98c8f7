#pragma once
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

namespace engine {
// A function that somebody keeps for later. Made from {owner, lambda}, it falls silent when the owner is gone; a lambda
// that captures nothing needs no owner. An error inside is logged and goes no further. Copies share what it has
// captured, and it stays while it runs, even when it replaces itself.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class F>
    requires std::is_empty_v<F> && std::is_invocable_v<F, A...>
  Callback(F call) : _call(std::make_shared<Function>([call](A... a) { call(a...); })) {}
  template <class F>
    requires std::is_invocable_v<F, A...>
  Callback(Life* owner, F call)
      : _call(std::make_shared<Function>([owner = Ref<Life>(owner), call = std::move(call)](A... a) mutable {
          if (owner) call(a...);
        })) {}

  explicit operator bool() const { return bool(_call); }
  void operator()(A... a) const {
    if (const auto call = _call)
      Guarded("callback", [&] {
        AssertMainThread();
        (*call)(a...);
      });
  }

 private:
  using Function = std::function<void(A...)>;
  std::shared_ptr<Function> _call;
};
}  // namespace engine
