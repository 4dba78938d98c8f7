#pragma once
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/core/Single.h"

namespace engine {
// Loads the files that the game ships. A path names a file below one of the content folders, without its ending.
class Resources : public Single<Resources> {
 public:
  // When two folders have a file of the same path, the first folder counts.
  explicit Resources(std::vector<std::filesystem::path> folders) : _folders(std::move(folders)) {}

  // Loads an asset. While somebody holds it, the same path gives the same object. Returns null, and logs nothing, when
  // there is no such file. T has `static std::shared_ptr<T> Read(const std::string& path)`.
  template <class T>
  std::shared_ptr<T> Load(const std::string& path) {
    return std::static_pointer_cast<T>(Load({typeid(T), path}, [&path] { return T::Read(path); }));
  }
  // Frees the assets that nobody holds, between two scenes. Until this call they stay loaded, so that they are not read
  // again and again.
  void ReleaseUnused();
  // The same during a scene. Assets that were lent stay loaded.
  void ReleaseSpare();
  // Keeps the asset loaded until ReleaseUnused, for code that refers to it without holding it.
  void Lend(std::shared_ptr<void> asset) { _lent.insert(std::move(asset)); }

  // The full path of the file that has one of these endings (".json").
  std::optional<std::filesystem::path> FindFile(std::string_view path,
                                                std::initializer_list<const char*> endings) const;
  // The paths of files that could not be read. Each was logged once.
  std::set<std::string, std::less<>> Broken;
  // The content of a text file (".txt", ".csv" or ".json").
  std::optional<std::string> ReadText(std::string_view path) const;
  // The paths of all shipped files below a folder that have this ending, sorted.
  std::vector<std::string> List(std::string_view folder, std::string_view ending) const;

 private:
  using Key = std::pair<std::type_index, std::string>;
  std::shared_ptr<void> Load(const Key& key, const std::function<std::shared_ptr<void>()>& read);

  std::vector<std::filesystem::path> _folders;
  std::map<Key, std::shared_ptr<void>> _loaded;
  std::set<std::shared_ptr<void>> _lent;
};
}  // namespace engine
