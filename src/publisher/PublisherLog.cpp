#include "publisher/PublisherLog.h"

#include "foundation/logging/LogManager.h"

namespace game {
std::string_view NameOf(PublisherLogLevel level) {
  constexpr std::string_view names[] = {"trace", "debug", "info", "warning", "error"};
  return names[size_t(level)];
}

// The game's log has the kit's errors as warnings, because they are no errors of the game.
void PublisherLog::Write(PublisherLogLevel level, std::string text, std::source_location place) {
  auto& log = Instance();
  if (level >= log._level)
    LogManager::Log(level >= PublisherLogLevel::Warning ? LogLevel::Warning : LogLevel::Info, LogTag::Helvix, text);
  log.Written({level, std::move(text), place});
}
}  // namespace game
