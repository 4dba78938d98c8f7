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
// What the game ships, by path: a path names a file below one of the content folders, without its ending.
class Resources : public Single<Resources> {
 public:
  // Earlier folders win.
  explicit Resources(std::vector<std::filesystem::path> folders) : _folders(std::move(folders)) {}

  // An asset; the same path gives the same object while anybody holds it. Null, without a log line, where there is
  // none. T has `static std::shared_ptr<T> Read(const std::string& path)`.
  template <class T>
  std::shared_ptr<T> Load(const std::string& path) {
    return std::static_pointer_cast<T>(Load({typeid(T), path}, [&path] { return T::Read(path); }));
  }
  // Forgets what nobody else holds. Until then everything loaded stays, so that it is not read again and again.
  void ReleaseUnused();

  // The file itself, where the path has one of these endings (".json").
  std::optional<std::filesystem::path> FindFile(std::string_view path,
                                                std::initializer_list<const char*> endings) const;
  // Files that cannot be read, by path: the log has told of them once.
  std::set<std::string, std::less<>> Broken;
  // The whole of a text file (".txt", ".csv" or ".json").
  std::optional<std::string> ReadText(std::string_view path) const;
  // The paths of all files below a folder that have this ending, sorted.
  std::vector<std::string> List(std::string_view folder, std::string_view ending) const;

 private:
  using Key = std::pair<std::type_index, std::string>;
  std::shared_ptr<void> Load(const Key& key, const std::function<std::shared_ptr<void>()>& read);

  std::vector<std::filesystem::path> _folders;
  std::map<Key, std::shared_ptr<void>> _loaded;
};
}  // namespace engine
