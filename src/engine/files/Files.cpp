/*
 * Reads whole files with a stream and writes them with POSIX calls. WriteFile touches the target
 * only in its last step, the rename, so a failure before that leaves the old content in place.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <fstream>

#include "engine/core/Log.h"

namespace engine {
std::optional<std::string> ReadFile(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) return {};
  std::string content;
  for (char part[65536]; stream;) {
    stream.read(part, sizeof part);
    // The last read usually comes up short and ends the loop, but its bytes still count.
    content.append(part, size_t(stream.gcount()));
  }
  if (stream.bad()) return {};
  return content;
}

bool WriteFile(const std::filesystem::path& file, std::string_view content) {
  // Lies in the same folder, because a rename cannot cross file systems.
  const std::filesystem::path temporary = file.string() + ".new";
  const auto refuse = [&](const char* step) {
    // Logs before the cleanup, which may change errno.
    Log::Error("cannot write {}: {}: {}", file.string(), step, std::strerror(errno));
    ::unlink(temporary.c_str());
    return false;
  };
  std::error_code error;
  std::filesystem::create_directories(file.parent_path(), error);
  if (error) {
    errno = error.value();
    return refuse("make its folder");
  }
  const int target = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (target < 0) return refuse("open");
  for (std::string_view rest = content; !rest.empty();) {
    const ssize_t written = ::write(target, rest.data(), rest.size());
    if (written < 0) {
      if (errno == EINTR) continue;
      refuse("write");
      ::close(target);
      return false;
    }
    // The system may take fewer bytes than offered; the loop goes on with the rest.
    rest.remove_prefix(size_t(written));
  }
  const bool synced = ::fsync(target) == 0;
  // Close comes first in the condition, so that the descriptor is released even if the sync
  // failed.
  if (::close(target) != 0 || !synced) return refuse("sync");
  if (::rename(temporary.c_str(), file.c_str()) != 0) return refuse("rename");
  return true;
}

bool SyncFile(const std::filesystem::path& file) {
  const int target = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (target < 0) return false;
#ifdef F_FULLFSYNC  // where fsync leaves the data in the drive's own cache
  // Some file systems do not support the full sync; then the plain one has to do.
  const bool isSynced = ::fcntl(target, F_FULLFSYNC) == 0 || ::fsync(target) == 0;
#else
  const bool isSynced = ::fsync(target) == 0;
#endif
  ::close(target);
  return isSynced;
}
}  // namespace engine
