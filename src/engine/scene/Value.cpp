/*
 * Reads JSON files through a cache and gives typed access to their parts. A Value is a pointer
 * into the parsed file together with a share in its ownership, and the parts taken from it share
 * the same file. Readers check the type and throw a message with the offending value, which a
 * caller can log with its own context.
 */
#include "engine/scene/Value.h"

#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/ParseJson.h"
#include "engine/files/ParsedFiles.h"
#include "engine/files/Resources.h"

namespace engine {
using Json = nlohmann::ordered_json;
// The pointer has no type in the header, so the cast must name the same type that FromFile stores.
static const Json& In(const void* json) {
  return *static_cast<const Json*>(json);
}

std::optional<Value> Value::FromFile(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".json"});
  auto& broken = Resources::Instance().Broken;
  // A path that failed once is not tried again while it is in this set, so its error is not logged
  // each time.
  if (!file || broken.contains(path)) return {};
  try {
    const auto written = std::filesystem::last_write_time(*file);
    auto& [known, content] = ParsedFiles::Instance().All[*file];
    // A changed file gets a new object, and the old one is left as it is for Values that still
    // point into it.
    if (!content || known != written) {
      const auto text = ReadFile(*file);
      if (!text) throw std::runtime_error("cannot be read");
      content = std::make_shared<const Json>(ParseJson(*text, true));
      known = written;
    }
    return Value(content, content.get());
  } catch (const std::exception& error) {
    Log::Error("{}.json: {}", path, error.what());
    broken.insert(path);
    return {};
  }
}

bool Value::IsObject() const {
  return In(_json).is_object();
}
bool Value::IsArray() const {
  return In(_json).is_array();
}
bool Value::IsText() const {
  return In(_json).is_string();
}

static std::runtime_error Wrong(const char* wanted, const void* json) {
  // A text read from the number 12 gives "should be a text, but is 12". Long values are cut after
  // 60 characters.
  return std::runtime_error(std::string("should be ") + wanted + ", but is " + In(json).dump().substr(0, 60));
}
double Value::Number() const {
  if (!In(_json).is_number()) throw Wrong("a number", _json);
  return In(_json).get<double>();
}
int64_t Value::Integer() const {
  // The way it is written counts: 3 passes, but 3.0 is parsed as a fraction and fails.
  if (!In(_json).is_number_integer()) throw Wrong("a whole number", _json);
  return In(_json).get<int64_t>();
}
bool Value::Flag() const {
  if (!In(_json).is_boolean()) throw Wrong("true or false", _json);
  return In(_json).get<bool>();
}
std::string Value::Text() const {
  if (!In(_json).is_string()) throw Wrong("a text", _json);
  return In(_json).get<std::string>();
}
size_t Value::Size() const {
  if (!IsArray()) throw Wrong("a list", _json);
  return In(_json).size();
}
Value Value::operator[](size_t index) const {
  if (index >= Size()) throw Wrong("a longer list", _json);
  return {_file, &In(_json)[index]};
}
std::optional<Value> Value::Find(std::string_view key) const {
  // A missing key gives nothing, but asking a value that is no object throws, so check IsObject
  // first where that may happen.
  if (!IsObject()) throw Wrong("an object", _json);
  const auto found = In(_json).find(std::string(key));
  return found == In(_json).end() ? std::nullopt : std::optional(Value(_file, &*found));
}
void Value::ForEach(const std::function<void(const std::string&, const Value&)>& call) const {
  if (!IsObject()) throw Wrong("an object", _json);
  for (const auto& [key, value] : In(_json).items()) call(key, Value(_file, &value));
}
}  // namespace engine
