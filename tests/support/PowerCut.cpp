#include "tests/support/PowerCut.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <mutex>

#include "engine/web/WebClient.h"
#include "tests/support/FreshFolder.h"

namespace fs = std::filesystem;

static std::mutex Syncing;  // the game syncs on two threads
static fs::path Data, Left;

// The place of one of the watched files in `left`; empty for all others.
static fs::path CopyOf(const fs::path& file) {
  const fs::path inside = Data.empty() ? fs::path() : file.lexically_relative(Data);
  return inside.empty() || *inside.begin() == ".." ? fs::path() : Left / inside;
}
static int Synced(int file, long result) {
  const std::lock_guard lock(Syncing);
  if (result != 0 || Data.empty()) return int(result);
  std::error_code gone;
  const fs::path path = fs::read_symlink("/proc/self/fd/" + std::to_string(file), gone), copy = CopyOf(path);
  if (!copy.empty() && fs::is_regular_file(path, gone)) {
    fs::create_directories(copy.parent_path(), gone);
    fs::copy_file(path, copy, fs::copy_options::overwrite_existing, gone);
  }
  return 0;
}

// The game and its libraries call these in place of the system's.
extern "C" int fsync(int file) {
  return Synced(file, syscall(SYS_fsync, file));
}
extern "C" int fdatasync(int file) {
  return Synced(file, syscall(SYS_fdatasync, file));
}
extern "C" int rename(const char* from, const char* to) noexcept {
  const std::lock_guard lock(Syncing);
  const int result = renameat(AT_FDCWD, from, AT_FDCWD, to);
  const fs::path copy = CopyOf(from), target = CopyOf(to);
  if (result == 0 && !copy.empty() && !target.empty()) renameat(AT_FDCWD, copy.c_str(), AT_FDCWD, target.c_str());
  return result;
}

PowerCut::PowerCut(fs::path data, fs::path left) {
  CopyData(data, left);
  const std::lock_guard lock(Syncing);
  Data = std::move(data);
  Left = std::move(left);
}
PowerCut::~PowerCut() {
  const std::lock_guard lock(Syncing);
  Data.clear();
}
void PowerCut::Happens() {
  engine::WebClient::Instance().WaitUntilIdle();
  const std::lock_guard lock(Syncing);
  Data.clear();
}
