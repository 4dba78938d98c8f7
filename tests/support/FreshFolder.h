#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

// An empty folder, deleted with all that is in it when this object goes. Holds the data of a game that a test starts
// more than once.
class FreshFolder : public std::filesystem::path {
 public:
  FreshFolder() : path(Make()) {}
  ~FreshFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(*this, ignored);
  }
  FreshFolder(const FreshFolder&) = delete;

 private:
  static std::filesystem::path Make() {
    std::string folder = std::filesystem::temp_directory_path() / "gearloom-XXXXXX";
    if (!mkdtemp(folder.data())) throw std::runtime_error("no folder can be made at " + folder);
    return folder;
  }
};

// Copies `data` as it would be found after a kill of the game at this moment. Begins anew if a worker of the game
// replaces a file meanwhile.
inline void CopyData(const std::filesystem::path& data, const std::filesystem::path& copy) {
  std::error_code error;
  for (int i = 0; i < 20; ++i) {
    std::filesystem::remove_all(copy);
    std::filesystem::copy(data, copy, std::filesystem::copy_options::recursive, error);
    if (!error) return;
  }
  throw std::filesystem::filesystem_error("cannot copy the data", data, copy, error);
}
