#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

// An empty folder, which goes with all that is in it. It holds the data of a game that is started more than once.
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
