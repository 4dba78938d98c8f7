/*
 * Collects log lines in memory and lets a thread append them to a file. Write adds to
 * _currentMessages under _linesMutex; WriteBatch swaps that with the emptied
 * _messagesBeingWritten, so callers wait for a swap and not for the disk. _fileMutex guards the
 * file and the batch being written, because Compress writes on its caller's thread. Where both
 * locks are needed, _fileMutex is taken first.
 */
#include "foundation/logging/LogFileWriter.h"

#include <fmt/chrono.h>
#include <minizip/zip.h>

#include <cerrno>
#include <cstring>
#include <fstream>

#include "engine/files/Files.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace fs = std::filesystem;
using namespace std::chrono;

namespace {
constexpr auto AutoSaveInterval = milliseconds(1000);
constexpr size_t MaxEntryCount = 100, MaxLineSizeInByte = 8192;

bool AddToZip(zipFile zip, const fs::path& file) {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  zip_fileinfo info{};
  info.tmz_date = {uInt(local.tm_sec),  uInt(local.tm_min), uInt(local.tm_hour),
                   uInt(local.tm_mday), uInt(local.tm_mon), uInt(local.tm_year)};
  if (zipOpenNewFileInZip(zip, file.filename().c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                          Z_DEFAULT_COMPRESSION) != ZIP_OK)
    return false;
  std::ifstream content(file, std::ios::binary);
  std::vector<char> part(65536);
  bool good = bool(content);
  // A short last part puts the stream into a failed state, so gcount decides instead: 70000 bytes
  // come as 65536, then 4464, then 0.
  while (good && (content.read(part.data(), long(part.size())), content.gcount() > 0))
    good = zipWriteInFileInZip(zip, part.data(), unsigned(content.gcount())) == ZIP_OK;
  return zipCloseFileInZip(zip) == ZIP_OK && good;
}
}  // namespace

// The thread uses the other members at once, so _logThread must stay the last one declared in the
// class.
LogFileWriter::LogFileWriter(fs::path appFolder, Now now)
    : _folder(appFolder / "logs"),
      _logFile(_folder / "card.log"),
      _archiveFile(_folder / "card_archive.log"),
      _now(std::move(now)),
      _logThread([this] { WriteLogs(); }) {}

void LogFileWriter::Write(LogLevel level, LogTag tag, std::string_view message) {
  // In the order of LogLevel, whose value is the index; Trace is written as "Info".
  static constexpr std::string_view levels[] = {"Info", "Info", "Warning", "Error"};
  bool isFull = false;
  {
    const std::lock_guard lock(_linesMutex);
    if (!_isRunning) return;
    const auto now = floor<milliseconds>(_now());
    if (const auto second = floor<seconds>(now); second != _second) {
      _second = second;
      _secondText = fmt::format("{:%d-%m-%Y | %H:%M:%S}", fmt::gmtime(system_clock::to_time_t(second)));
    }
    auto& [text, ends] = _currentMessages;
    fmt::format_to(std::back_inserter(text), "{}.{:03} | {} | ", _secondText, (now - _second).count(),
                   levels[int(level)]);
    if (const auto name = EnumName(tag); !name.empty())
      text += name;
    else
      text += EnumText(tag);
    text.append(": ").append(message.substr(0, MaxLineSizeInByte)) += '\n';
    ends.push_back(text.size());
    // Equal rather than at least, so that lines after the hundredth do not wake the thread again.
    isFull = ends.size() == MaxEntryCount;
  }
  if (isFull) _wake.notify_one();
}

void LogFileWriter::WriteLogs() {
  pthread_setname_np(pthread_self(), "LogThread");  // as debuggers and crash reports show it
  for (bool goesOn = true; goesOn;) {
    {
      std::unique_lock lock(_linesMutex);
      _wake.wait_for(lock, AutoSaveInterval,
                     [this] { return !_isRunning || _currentMessages.Ends.size() >= MaxEntryCount; });
      // Read before the batch is written: once it is false, Write adds nothing more, so the batch
      // that follows is complete and the last.
      goesOn = _isRunning;
    }
    WriteBatch();
  }
  Close();
}

void LogFileWriter::WriteBatch() {
  // Held from the swap to the last write, or the batches of two threads could reach the file in
  // the wrong order.
  const std::lock_guard files(_fileMutex);
  auto& [text, ends] = _messagesBeingWritten;
  {
    const std::lock_guard lines(_linesMutex);
    std::swap(_currentMessages, _messagesBeingWritten);
  }
  if (ends.empty()) return;
  bool canArchive = true, good = true;
  for (size_t from = 0; const size_t end : ends) {
    // A failed move is not tried again within this batch; its lines go on into the same file if
    // that can be opened.
    if (canArchive && _fileSize >= MaxFileSizeInByte) canArchive = ArchiveLogFile();
    good = Open() && std::fwrite(text.data() + from, end - from, 1, _file) == 1;
    if (!good) break;  // what the disk refuses is given up, so that it does not pile up in memory
    _fileSize += end - from;
    from = end;
  }
  good = good && std::fflush(_file) == 0;
  text.clear();
  ends.clear();
  if (!good && !_failed) Log::Error("log lines are lost: {}", std::strerror(errno));
  _failed = !good;
}

bool LogFileWriter::Open() {
  if (_file) return true;
  std::error_code ignored;
  fs::create_directories(_folder, ignored);
  _file = std::fopen(_logFile.c_str(), "ab");
  const auto size = fs::file_size(_logFile, ignored);
  // Counts what earlier runs left in the file, so the size limit holds across restarts.
  _fileSize = ignored ? 0 : size;
  return _file;
}
void LogFileWriter::Close() {
  if (auto* file = std::exchange(_file, nullptr)) std::fclose(file);
}

bool LogFileWriter::ArchiveLogFile() {
  // An open file would stay attached through the renaming, and new lines would land in the
  // archive. The renaming replaces the previous archive.
  Close();
  std::error_code error;
  fs::rename(_logFile, _archiveFile, error);
  if (error) Log::Error("Log file archive exception: {}", error.message());
  return Open() && !error;
}

// Moves the lines of the log file to the archive. If the archive is full, its oldest lines are deleted.
bool LogFileWriter::AppendLogFileContentToArchive() {
  std::error_code error;
  const auto size = fs::file_size(_archiveFile, error);
  if (error) return ArchiveLogFile();
  if (const size_t all = size + _fileSize; all > 2 * MaxFileSizeInByte) {
    std::string kept = ReadFile(_archiveFile).value_or("");
    // With 7 MiB in the archive and 2 MiB in the log, the first 1 MiB goes, and with it the rest
    // of the line in which the cut falls.
    kept.erase(0, kept.find('\n', all - 2 * MaxFileSizeInByte) + 1);
    if (!WriteFile(_archiveFile, kept)) return false;
  }
  Close();
  {
    std::ifstream lines(_logFile, std::ios::binary);
    std::ofstream archive(_archiveFile, std::ios::binary | std::ios::app);
    // Streaming an empty buffer would mark the archive as failed.
    if (lines.peek() != EOF) archive << lines.rdbuf();
    // The log file is removed only after this, so its lines are still there if the archive cannot
    // take them.
    if (!archive.flush()) return false;
  }
  fs::remove(_logFile, error);
  return Open() && !error;
}

bool LogFileWriter::Compress() {
  WriteBatch();
  const std::lock_guard files(_fileMutex);
  const fs::path packed = _folder.parent_path() / "logs.zip";
  bool good = Open() && AppendLogFileContentToArchive();
  if (good) {
    const zipFile zip = zipOpen(packed.c_str(), APPEND_STATUS_CREATE);
    good = zip;
    if (zip) {
      // The log file is left out, as it is new and empty after the move. `good` stands last so
      // that one failure does not keep the other files from being packed.
      for (const auto& file : fs::directory_iterator(_folder))
        if (file.is_regular_file() && file.path() != _logFile) good = AddToZip(zip, file.path()) && good;
      good = zipClose(zip, nullptr) == ZIP_OK && good;
    }
  }
  if (!good) Log::Error("the log files could not be packed: {}", std::strerror(errno));
  return good;
}

void LogFileWriter::Dispose() {
  {
    // Without the lock, the change could fall between the thread's check and its sleep, and the
    // wake-up would be missed.
    const std::lock_guard lock(_linesMutex);
    _isRunning = false;
  }
  _wake.notify_one();
  if (_logThread.joinable()) _logThread.join();
}
}  // namespace game
