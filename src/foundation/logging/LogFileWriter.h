#pragma once
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace game {
enum class LogLevel;
enum class LogTag;

// Writes log lines to logs/card.log below a folder, on a thread of its own: callers only add to a list. A full file
// becomes card_archive.log, so that at most the last 8 MiB are kept.
class LogFileWriter {
 public:
  using Now = std::function<std::chrono::system_clock::time_point()>;
  static constexpr size_t MaxFileSizeInByte = 4194304;

  explicit LogFileWriter(std::filesystem::path appFolder, Now now = std::chrono::system_clock::now);
  ~LogFileWriter() { Dispose(); }

  // Can be called from any thread; the lines of one thread keep their order. They reach the file within about a second.
  void Write(LogLevel level, LogTag tag, std::string_view message);
  // Packs all lines so far, with whatever else lies in the folder, as logs.zip beside it. False, with a log line, if
  // that fails.
  bool Compress();
  // Writes the last lines to the file and closes it. Later lines are dropped.
  void Dispose();

 private:
  // Lines in one text, and where each ends.
  struct Lines {
    std::string Text;
    std::vector<size_t> Ends;
  };
  void WriteLogs();
  void WriteBatch();
  bool Open();
  void Close();
  bool ArchiveLogFile();
  bool AppendLogFileContentToArchive();

  const std::filesystem::path _folder, _logFile, _archiveFile;
  const Now _now;

  std::mutex _linesMutex;  // never held while the disk works
  std::condition_variable _wake;
  Lines _currentMessages;
  std::chrono::sys_seconds _second{};  // the time as text is made once for each second
  std::string _secondText;
  bool _isRunning = true;

  std::recursive_mutex _fileMutex;
  Lines _messagesBeingWritten;
  std::FILE* _file = nullptr;
  size_t _fileSize = 0;
  bool _failed = false;  // reported once, until the disk takes lines again

  std::thread _logThread;
};
}  // namespace game
