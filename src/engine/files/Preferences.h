#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <variant>

#include "engine/core/Single.h"

namespace engine {
// Small values by key that outlive the process. A change reaches the disk within about a second, at a pause, and when
// the engine ends; `Save` brings it there at once.
class Preferences : public Single<Preferences> {
 public:
  explicit Preferences(std::filesystem::path file);
  ~Preferences();

  // These return `otherwise` if the key is absent or its value has another type.
  std::string Text(const std::string& key, const std::string& otherwise = "") const;
  int64_t Int(const std::string& key, int64_t otherwise = 0) const;
  float Float(const std::string& key, float otherwise = 0) const;
  void SetText(const std::string& key, std::string value) { Set(key, std::move(value)); }
  void SetInt(const std::string& key, int64_t value) { Set(key, value); }
  void SetFloat(const std::string& key, float value) { Set(key, double(value)); }
  bool Has(const std::string& key) const { return _values.contains(key); }
  void Delete(const std::string& key);
  void DeleteAll();
  void Save();

  // Called once per frame.
  void Step(double realTime);

 private:
  using Value = std::variant<std::string, int64_t, double>;
  struct Writer;
  void Set(const std::string& key, Value value);
  std::string Written() const;

  std::map<std::string, Value> _values;
  std::shared_ptr<Writer> _writer;
  bool _changed = false;
  double _nextWrite = 0;
};
}  // namespace engine
