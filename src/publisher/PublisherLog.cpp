#include "publisher/PublisherLog.h"

#include "foundation/logging/LogManager.h"
#include "publisher/HelvixPublishing.h"

namespace game {
std::string_view NameOf(PublisherLogLevel level) {
  constexpr std::string_view names[] = {"trace", "debug", "info", "warning", "error"};
  return names[size_t(level)];
}

static bool IsShown(PublisherLogLevel level) {
  HelvixPublishing* const kit = HelvixPublishing::Find();
  const PublisherSettings* const settings = kit ? kit->Config() : nullptr;
  return settings ? settings->DebugMode || level >= settings->LogLevel : level >= PublisherLogLevel::Warning;
}

// The game's log has the kit's errors as warnings, because they are no errors of the game.
void PublisherLog::Write(PublisherLogLevel level, std::string text, std::source_location place) {
  if (IsShown(level))
    LogManager::Log(level >= PublisherLogLevel::Warning ? LogLevel::Warning : LogLevel::Info, LogTag::Helvix, text);
  Instance().Written({level, std::move(text), place, std::current_exception()});
}
}  // namespace game
