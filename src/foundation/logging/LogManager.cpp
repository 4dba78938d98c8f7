/*
 * Sends a line to the Logger if there is one, and to the engine's log otherwise. Errors reach
 * EarlyExceptionCatcher on both paths: through Hear on the first, and through its listener on the
 * engine's log on the second. Calling Hear on both would keep them twice.
 */
#include "foundation/logging/LogManager.h"

#include "engine/device/CrashReporter.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/EarlyExceptionCatcher.h"
#include "foundation/logging/Logger.h"

namespace game {
void LogManager::Log(LogLevel level, LogTag tag, std::string_view message) {
  if (Logger* logger = Logger::Find()) {
    if (level == LogLevel::Error) EarlyExceptionCatcher::Hear(fmt::format("{}: {}", EnumText(tag), message));
    return logger->Write(level, tag, message);
  }
  static constexpr LogKind kinds[] = {LogKind::Info, LogKind::Info, LogKind::Warning, LogKind::Error};
  // Within this class, plain Log names the method, so the engine's class needs its namespace.
  engine::Log::Write(kinds[int(level)], fmt::format("{}: {}", EnumText(tag), message));
}

void LogManager::Report(LogTag tag, std::string_view message) {
  Log(LogLevel::Error, tag, message);
  if (auto* reporter = CrashReporter::Find()) reporter->LogException(std::string(message));
}

bool LogManager::Compress() {
  Logger* logger = Logger::Find();
  return logger && logger->Compress();
}
void LogManager::Dispose() {
  if (Logger* logger = Logger::Find()) logger->Dispose();
}
}  // namespace game
