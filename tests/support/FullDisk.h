#pragma once
#include <sqlite3.h>
#include <unistd.h>

#include <cerrno>

// Puts functions of a test in the place of those with which databases write their files, as long as it lives.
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

// No database can be written, as on a phone without room.
class FullDisk {
  static ssize_t Refuse(int, const void*, size_t) { return errno = ENOSPC, -1; }
  static ssize_t RefuseAt(int, const void*, size_t, off_t) { return errno = ENOSPC, -1; }
  DiskWrites _writes{&Refuse, &RefuseAt};
};
