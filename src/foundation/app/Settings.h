#pragma once
#include <string>

#include "engine/scene/FieldReaders.h"
#include "foundation/Namespace.h"

namespace game {
// What a build is told from outside: addresses, names, keys. Each feature has a file of its own, as
// content/Settings/Backend.json:
//   {"Address": "https://..."}
// and reads it in its source file as a record, whose defaults count without the file:
//   const auto settings = Settings::Section<BackendSettings>("Backend");
class Settings {
 public:
  template <class T>
  static T Section(const std::string& name) {
    T record;
    const std::string path = "Settings/" + name;
    if (const auto settings = Resources::Instance().Load<Settings>(path))  // the file is read once
      Guarded(path, [&] { ReadRecord(&record, FieldsOfRecord<T>(), settings->_file, nullptr); });
    return record;
  }
  // An address to which paths are added, with a "/" at its end. An empty one stays empty.
  static std::string WithSlash(std::string address);
  static std::shared_ptr<Settings> Read(const std::string& path);

 private:
  explicit Settings(Value file) : _file(std::move(file)) {}
  const Value _file;
};
}  // namespace game
