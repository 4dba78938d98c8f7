#pragma once
#include <string_view>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"
#include "foundation/logging/LogTag.h"

namespace game {
enum class LogLevel { Trace, Info, Warning, Error };

// Where the whole game writes its log: LogManager::LogInfo(LogTag::Shop, "opened from {}", page). From any thread.
class LogManager {
 public:
  template <class... A>
  static void LogTrace(LogTag tag, fmt::format_string<A...> text, A&&... values) {
    Log(LogLevel::Trace, tag, fmt::format(text, std::forward<A>(values)...));
  }
  template <class... A>
  static void LogInfo(LogTag tag, fmt::format_string<A...> text, A&&... values) {
    Log(LogLevel::Info, tag, fmt::format(text, std::forward<A>(values)...));
  }
  template <class... A>
  static void LogWarning(LogTag tag, fmt::format_string<A...> text, A&&... values) {
    Log(LogLevel::Warning, tag, fmt::format(text, std::forward<A>(values)...));
  }
  template <class... A>
  static void LogError(LogTag tag, fmt::format_string<A...> text, A&&... values) {
    Log(LogLevel::Error, tag, fmt::format(text, std::forward<A>(values)...));
  }
  // An error that the crash reporter hears of, too.
  template <class... A>
  static void ReportError(LogTag tag, fmt::format_string<A...> text, A&&... values) {
    Report(tag, fmt::format(text, std::forward<A>(values)...));
  }

  static void Log(LogLevel level, LogTag tag, std::string_view message);

  // Packs all lines so far as logs.zip in the player's folder.
  static bool Compress();
  // The log ends here: its last lines reach the disk, later ones are dropped.
  static void Dispose();

 private:
  static void Report(LogTag tag, std::string_view message);
};
}  // namespace game
