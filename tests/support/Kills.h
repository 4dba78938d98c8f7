#pragma once
#include <filesystem>
#include <functional>

#include "database/DatabaseService.h"
#include "tests/support/FullDisk.h"

// What a game that is killed during `play` leaves on the disk: a copy of its folder from before each single write to a
// database, and one from the end.
//   Kills kills(world.Folder(), [] { Center().ClaimAll(); });
//   kills.ForEach("ud.lvl0", [](DatabaseService& database) { ... });
class Kills {
 public:
  Kills(std::filesystem::path folder, const std::function<void()>& play) : _folder(std::move(folder)) {
    _now = this;
    {
      const DiskWrites writes(&Write, &WriteAt);
      play();
    }
    _now = nullptr;
    Copy();
  }
  ~Kills() { std::filesystem::remove_all(_folder / "killed"); }

  int Count() const { return _count; }
  void ForEach(const char* file, const std::function<void(game::DatabaseService&)>& look) const {
    for (int i = 0; i < _count; ++i) {
      const auto database = game::DatabaseService::OpenChecked(_folder / "killed" / std::to_string(i) / file);
      if (!database) throw std::runtime_error("a kill has damaged the file");
      look(*database);
    }
  }

 private:
  void Copy() {
    const auto copy = _folder / "killed" / std::to_string(_count++);
    std::filesystem::create_directories(copy);
    std::error_code gone;  // a worker may have replaced the file, but never a database
    for (const auto& entry : std::filesystem::directory_iterator(_folder))
      if (entry.is_regular_file()) std::filesystem::copy_file(entry.path(), copy / entry.path().filename(), gone);
  }
  static ssize_t Write(int file, const void* bytes, size_t size) {
    _now->Copy();
    return write(file, bytes, size);
  }
  static ssize_t WriteAt(int file, const void* bytes, size_t size, off_t at) {
    _now->Copy();
    return pwrite(file, bytes, size, at);
  }

  inline static Kills* _now = nullptr;
  const std::filesystem::path _folder;
  int _count = 0;
};
