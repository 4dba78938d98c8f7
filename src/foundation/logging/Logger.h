#pragma once
#include <memory>

#include "engine/core/Single.h"
#include "foundation/logging/LogFileWriter.h"
#include "foundation/logging/LogManager.h"

namespace game {
// Keeps the log of a running game: every line of ours goes to the files, the engine's warnings and errors too. It is
// made before the engine and destroyed after it. Without one, as in tests, lines go through the engine's own log.
class Logger : public Single<Logger> {
 public:
  explicit Logger(std::filesystem::path appFolder);

  void Write(LogLevel level, LogTag tag, std::string_view message) { _file.Write(level, tag, message); }
  bool Compress() { return _file.Compress(); }
  void Dispose() { _file.Dispose(); }

 private:
  LogFileWriter _file;
  std::shared_ptr<void> _engineLines;
};
}  // namespace game
