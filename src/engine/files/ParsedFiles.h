#pragma once
#include <filesystem>
#include <map>
#include <memory>

#include "engine/core/Single.h"

namespace engine {
// The files that Value has parsed, kept because each scene is built from much the same ones. A file that has changed
// since is parsed again. All are dropped when memory runs low.
struct ParsedFiles : Single<ParsedFiles> {
  struct Entry {
    std::filesystem::file_time_type Written;
    std::shared_ptr<const void> Content;
  };
  std::map<std::filesystem::path, Entry> All;
};
}  // namespace engine
