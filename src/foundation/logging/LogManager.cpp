#include "foundation/logging/LogManager.h"

#include "foundation/helpers/EnumName.h"

namespace game {
void LogManager::Log(LogLevel level, LogTag tag, std::string_view message) {
  static constexpr LogKind kinds[] = {LogKind::Info, LogKind::Info, LogKind::Warning, LogKind::Error};
  engine::Log::Write(kinds[int(level)], fmt::format("{}: {}", EnumText(tag), message));
}

void LogManager::Report(LogTag tag, std::string_view message) {
  Log(LogLevel::Error, tag, message);
  // PENDING(analytics): the crash reporter logs the message as an exception
}
}  // namespace game
