#pragma once
#include <filesystem>
#include <map>
#include <memory>

#include "engine/core/Single.h"

namespace engine {
// The files that Value has read, since each scene is built from much the same ones. One that somebody has written since
// is parsed again; all go when memory runs low.
struct ParsedFiles : Single<ParsedFiles> {
  struct Entry {
    std::filesystem::file_time_type Written;
    std::shared_ptr<const void> Content;
  };
  std::map<std::filesystem::path, Entry> All;
};
}  // namespace engine
