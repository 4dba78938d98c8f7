#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

// A folder for the files of one benchmark, deleted at its end.
struct Folder {
  Folder() {
    std::string name = std::filesystem::temp_directory_path() / "gearloom-bench-XXXXXX";
    Path = mkdtemp(name.data());
  }
  ~Folder() { std::filesystem::remove_all(Path); }
  std::filesystem::path Path;
};
