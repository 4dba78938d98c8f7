#pragma once
#include <string>

#include "engine/scene/FieldReaders.h"
#include "foundation/Namespace.h"

namespace game {
// What a build is told from outside: addresses, names, keys. content/Settings.json has a section for each feature:
//   {"Backend": {"Address": "https://..."}}
// which that feature reads, in its source file, as a record whose fields hold what is true without the file:
//   const auto settings = Settings::Section<BackendSettings>("Backend");
class Settings {
 public:
  template <class T>
  static T Section(const std::string& name) {
    T record;
    const auto settings = Resources::Instance().Load<Settings>("Settings");  // the file is read once
    if (const auto section = settings ? settings->_file.Find(name) : std::nullopt)
      Guarded("Settings.json: " + name, [&] { ReadRecord(&record, FieldsOfRecord<T>(), *section, nullptr); });
    return record;
  }
  static std::shared_ptr<Settings> Read(const std::string& path);

 private:
  explicit Settings(Value file) : _file(std::move(file)) {}
  const Value _file;
};
}  // namespace game
