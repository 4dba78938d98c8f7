#include "foundation/logging/LogManager.h"

#include "foundation/helpers/EnumName.h"
#include "foundation/logging/Logger.h"

namespace game {
void LogManager::Log(LogLevel level, LogTag tag, std::string_view message) {
  if (Logger* logger = Logger::Find()) return logger->Write(level, tag, message);
  static constexpr LogKind kinds[] = {LogKind::Info, LogKind::Info, LogKind::Warning, LogKind::Error};
  engine::Log::Write(kinds[int(level)], fmt::format("{}: {}", EnumText(tag), message));
}

void LogManager::Report(LogTag tag, std::string_view message) {
  Log(LogLevel::Error, tag, message);
  // PENDING(analytics): the crash reporter logs the message as an exception
}

bool LogManager::Compress() {
  Logger* logger = Logger::Find();
  return logger && logger->Compress();
}
void LogManager::Dispose() {
  if (Logger* logger = Logger::Find()) logger->Dispose();
}
}  // namespace game
