/*
 * Copies the engine's warnings and errors into our log files and writes a banner there at the
 * start.
 */
#include "foundation/logging/Logger.h"

namespace game {
Logger::Logger(std::filesystem::path appFolder) : _file(std::move(appFolder)) {
  // The listener writes to _file. Its handle is declared after _file, and so is destroyed before
  // it.
  _engineLines = Log::Listen([this](LogKind kind, std::string_view message) {
    if (kind == LogKind::Info) return;
    _file.Write(kind == LogKind::Error ? LogLevel::Error : LogLevel::Warning, LogTag::Engine, message);
  });
  for (const char* line :
       {"", "**************************************************", "***********   FILE LOGGER IS INITED   ************",
        "**************************************************", "", "FileLogger is initialized.", "Logger init call."})
    _file.Write(LogLevel::Info, LogTag::Logger, line);
}
}  // namespace game
