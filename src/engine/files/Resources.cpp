/*
 * Loads each asset once per key and finds the files behind them. `_loaded` holds a reference to
 * each asset until ReleaseSpare finds that nobody else does. FindFile looks through `_folders` and
 * then the added ones, and ReadText builds on it; List walks `_folders` alone.
 */
#include "engine/files/Resources.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/files/AddedContent.h"
#include "engine/files/Files.h"

namespace engine {
namespace fs = std::filesystem;

std::shared_ptr<void> Resources::Load(const Key& key, const std::function<std::shared_ptr<void>()>& read) {
  // The empty entry is made before reading, so that an asset which asks for itself while it loads
  // meets it and gets null instead of recursing forever.
  const auto [entry, isNew] = _loaded.try_emplace(key);
  if (isNew) {
    Guarded(key.second, [&, at = entry] { at->second = read(); });
  } else if (!entry->second) {
    Log::Error("{} is a part of itself", key.second);
    return nullptr;
  }
  const std::shared_ptr<void> asset = entry->second;
  // A failed load leaves no entry, so the next call reads again and does not mistake it for a
  // cycle.
  if (!asset) _loaded.erase(entry);
  return asset;
}

void Resources::ReleaseUnused() {
  _lent.clear();
  ReleaseSpare();
}
// A use count of 1 means that only `_loaded` still holds the asset.
void Resources::ReleaseSpare() {
  // An asset may have been the last to hold another one.
  while (std::erase_if(_loaded, [](auto& entry) { return entry.second.use_count() == 1; })) {
  }
}

std::optional<fs::path> Resources::FindFile(std::string_view path, std::initializer_list<const char*> endings) const {
  // An absolute path would replace the folder when joined to it, and ".." could lead out of it. A
  // name like "a..b" is turned away too.
  if (path.empty() || path.front() == '/' || path.find("..") != path.npos) return {};
  const auto find = [&](const std::vector<fs::path>& folders) -> std::optional<fs::path> {
    for (const fs::path& folder : folders)
      for (const char* ending : endings) {
        // Folders go before endings: a .json in the first folder wins over a .txt in the second.
        fs::path file = folder / (std::string(path) + ending);
        std::error_code error;
        if (fs::is_regular_file(file, error)) return file;
      }
    return {};
  };
  const AddedContent* added = AddedContent::Find();
  auto file = find(_folders);
  return file || !added ? file : find(added->Folders);
}

std::optional<std::string> Resources::ReadText(std::string_view path) const {
  const auto file = FindFile(path, {".txt", ".csv", ".json"});
  return file ? ReadFile(*file) : std::nullopt;
}

// Paths come back relative and without their ending, "levels/1.json" as "levels/1", which is the
// form FindFile takes.
std::vector<std::string> Resources::List(std::string_view folder, std::string_view ending) const {
  std::vector<std::string> paths;
  for (const fs::path& root : _folders) {
    std::error_code error;
    for (fs::recursive_directory_iterator file(root / folder, error), end; !error && file != end; file.increment(error))
      if (file->path().extension() == ending)
        paths.push_back(file->path().lexically_relative(root).replace_extension().generic_string());
  }
  // Unique drops only neighbours, so the same path from two folders must be brought together
  // first.
  std::sort(paths.begin(), paths.end());
  paths.erase(std::unique(paths.begin(), paths.end()), paths.end());
  return paths;
}
}  // namespace engine
