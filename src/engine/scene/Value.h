#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// One value of a parsed JSON file. Reading it as another type than it has throws an error that says so.
class Value {
 public:
  // Reads a file below content/; the path has no ending. Returns nothing when there is no such file, or when it cannot
  // be read, which is logged.
  static std::optional<Value> FromFile(const std::string& path);

  bool IsObject() const;
  bool IsArray() const;
  bool IsText() const;
  double Number() const;
  int64_t Integer() const;
  bool Flag() const;
  std::string Text() const;

  size_t Size() const;
  Value operator[](size_t index) const;
  std::optional<Value> Find(std::string_view key) const;
  // The members of an object in the order of the file.
  void ForEach(const std::function<void(const std::string& key, const Value& value)>& call) const;

 private:
  Value(std::shared_ptr<const void> file, const void* json) : _file(std::move(file)), _json(json) {}
  std::shared_ptr<const void> _file;  // keeps the whole file in memory while a part of it is used
  const void* _json;
};
}  // namespace engine
