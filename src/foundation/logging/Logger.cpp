#include "foundation/logging/Logger.h"

#include "foundation/helpers/EnumName.h"

namespace game {
Logger::Logger(std::filesystem::path appFolder, bool showsLines)
    : _showsLines(showsLines), _file(std::move(appFolder)) {
  _engineLines = Log::Listen([this](LogKind kind, std::string_view message) {
    if (kind == LogKind::Info) return;
    _file.Write(kind == LogKind::Error ? LogLevel::Error : LogLevel::Warning, LogTag::Engine, message);
  });
  for (const char* line :
       {"", "**************************************************", "***********   FILE LOGGER IS INITED   ************",
        "**************************************************", ""})
    _file.Write(LogLevel::Info, LogTag::Logger, line);
}

void Logger::Write(LogLevel level, LogTag tag, std::string_view message) {
  _file.Write(level, tag, message);
  if (_showsLines) {
    const std::string line = fmt::format("{}: {}\n", EnumText(tag), message);
    std::fwrite(line.data(), line.size(), 1, stderr);
  }
}
}  // namespace game
