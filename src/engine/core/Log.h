#pragma once
#include <fmt/core.h>

#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace engine {
enum class LogKind { Info, Warning, Error };

// The engine's own voice, and the last resort of everybody's errors. May be called from any thread.
class Log {
 public:
  template <class... A>
  static void Info(fmt::format_string<A...> text, A&&... values) {
    Write(LogKind::Info, fmt::format(text, std::forward<A>(values)...));
  }
  template <class... A>
  static void Warning(fmt::format_string<A...> text, A&&... values) {
    Write(LogKind::Warning, fmt::format(text, std::forward<A>(values)...));
  }
  template <class... A>
  static void Error(fmt::format_string<A...> text, A&&... values) {
    Write(LogKind::Error, fmt::format(text, std::forward<A>(values)...));
  }
  static void Write(LogKind kind, std::string_view message);

  // Hears every line, on the thread that writes it, until the returned token is dropped. A listener may log itself.
  using Listener = std::function<void(LogKind, std::string_view)>;
  [[nodiscard]] static std::shared_ptr<void> Listen(Listener listener);
  // Lines go to the standard error stream unless this is switched off.
  static void SetConsole(bool on);
};

// Inside a catch block: logs what was caught as an error, with the place that contained it.
void LogCaught(std::string_view where);
// The text of what a catch block has caught.
std::string CaughtText();

// A place in the sources, as "src/ui/Button.cpp:33".
std::string PlaceText(const std::source_location& place);
// What runs there, and whose it is: "callback of Button at src/ui/Button.cpp:33". Nobody needs to own it.
std::string PlaceText(std::string_view what, const std::type_info* owner, const std::source_location& place);

// Runs a hook, handler or callback whose failure must not take its neighbours down. Tells whether it came through.
// `where` is a text, or a function that makes it only after a failure.
template <class W, class F>
bool Guarded(const W& where, F&& call) {
  try {
    call();
    return true;
  } catch (...) {
    if constexpr (std::is_invocable_v<const W&>)
      LogCaught(where());
    else
      LogCaught(where);
    return false;
  }
}

// A mistake of ours: throws, and whoever called us as a hook or callback logs it.
void Assert(bool holds, std::string_view message, std::source_location place = std::source_location::current());
}  // namespace engine
