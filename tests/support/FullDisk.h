#pragma once
#include <signal.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/system/AcceptDialog.h"

// While this object lives, databases write their files through these functions of a test.
class DiskWrites {
 public:
  DiskWrites(ssize_t (*write)(int, const void*, size_t), ssize_t (*writeAt)(int, const void*, size_t, off_t)) {
    for (const char* name : Calls)
      Set(name, name == Calls[0] ? sqlite3_syscall_ptr(write) : sqlite3_syscall_ptr(writeAt));
  }
  ~DiskWrites() {
    for (const char* name : Calls) Set(name, nullptr);
  }
  DiskWrites(const DiskWrites&) = delete;

 private:
  static constexpr const char* Calls[] = {"write", "pwrite", "pwrite64"};  // which one is used depends on the library
  static void Set(const char* name, sqlite3_syscall_ptr call) {
    sqlite3_vfs* const disk = sqlite3_vfs_find(nullptr);
    if (disk->xGetSystemCall(disk, name)) disk->xSetSystemCall(disk, name, call);
  }
};

// While this object lives, no database can be written, as on a phone without room. After the first refused write there
// is room for `reserve` bytes, because the game then deletes the file that it keeps for this.
class FullDisk {
 public:
  explicit FullDisk(ssize_t reserve = 0) {
    _hasRefused = false;
    _room = reserve;
  }

 private:
  static bool Takes(size_t size) { return std::exchange(_hasRefused, true) && (_room -= ssize_t(size)) >= 0; }
  static ssize_t Write(int file, const void* bytes, size_t size) {
    return Takes(size) ? write(file, bytes, size) : (errno = ENOSPC, -1);
  }
  static ssize_t WriteAt(int file, const void* bytes, size_t size, off_t at) {
    return Takes(size) ? pwrite(file, bytes, size, at) : (errno = ENOSPC, -1);
  }
  inline static bool _hasRefused = false;
  inline static ssize_t _room = 0;
  DiskWrites _writes{&Write, &WriteAt};
};

// While this object lives, no file of any kind can grow.
class NoRoomForFiles {
 public:
  NoRoomForFiles() {
    getrlimit(RLIMIT_FSIZE, &_before);
    const rlimit none{0, _before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
  }
  ~NoRoomForFiles() {
    setrlimit(RLIMIT_FSIZE, &_before);
    signal(SIGXFSZ, _onRefusal);
  }
  NoRoomForFiles(const NoRoomForFiles&) = delete;

 private:
  const sighandler_t _onRefusal = signal(SIGXFSZ, SIG_IGN);  // the signal would end the process
  rlimit _before{};
};

// Closes the message that there is no space left, if it is shown. It lies above all dialogs.
inline void CloseNoSpaceLeft(HeadlessGame& game) {
  if (const auto* message = game.Root().GetInTree<game::AcceptDialog>()) game.Tap(*message->Object().Find("Accept"));
}
