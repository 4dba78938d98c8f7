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

// The log. Every error that nobody else has caught is written here, too. May be called from any thread.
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

  // The listener gets every line, on the thread that logs it, until the returned token is dropped. It may log lines of
  // its own.
  using Listener = std::function<void(LogKind, std::string_view)>;
  [[nodiscard]] static std::shared_ptr<void> Listen(Listener listener);
  // Lines go to the standard error stream unless this is switched off.
  static void SetConsole(bool on);
};

// To be called in a catch block: logs the caught exception as an error. `where` names the code that has thrown it.
void LogCaught(std::string_view where);
// To be called in a catch block: the text of the caught exception.
std::string CaughtText();

// A place in the sources, as "src/ui/Button.cpp:33".
std::string PlaceText(const std::source_location& place);
// Names a piece of code, its owner and its place: "callback of Button at src/ui/Button.cpp:33". `owner` may be null.
std::string PlaceText(std::string_view what, const std::type_info* owner, const std::source_location& place);

// Runs a hook, handler or callback and logs its exception, so that the calls after it still happen. Returns false after
// an exception. `where` is a text for the log, or a function that makes this text, which is called only when needed.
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

// Throws when `holds` is false, which is a mistake in the program. The engine logs the exception where it has called
// the failing hook or callback.
void Assert(bool holds, std::string_view message, std::source_location place = std::source_location::current());
}  // namespace engine
