/*
 * Copies values between a record and a JSON object through the pointers in the list, so one list
 * serves both directions. The pointer type in each variant picks the branch of Take at compile
 * time.
 */
#include "foundation/helpers/JsonFields.h"

#include <limits>
#include <nlohmann/json.hpp>
#include <type_traits>

namespace game {
using nlohmann::ordered_json;

namespace {
// Checks types and ranges, because the library would convert what does not fit.
template <class T>
bool Take(const ordered_json& json, T& value) {
  if constexpr (std::is_same_v<T, bool>) {
    if (!json.is_boolean()) return false;
    value = json.get<bool>();
  } else if constexpr (std::is_same_v<T, float>) {
    // Compared as a double first: 1e39 is a valid JSON number but lies beyond the float range of
    // about 3.4e38.
    if (!json.is_number() || std::abs(json.get<double>()) > double(std::numeric_limits<float>::max())) return false;
    value = json.get<float>();
  } else if constexpr (std::is_integral_v<T>) {
    // 3.0 is refused, since the parser keeps it as a floating number. 3000000000 is refused for an
    // int but fits an int64_t.
    if (!json.is_number_integer() || !std::in_range<T>(json.get<int64_t>())) return false;
    value = json.get<T>();
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (!json.is_string()) return false;
    value = json.get<std::string>();
  } else {
    if (!json.is_array()) return false;
    value.clear();
    for (const ordered_json& element : json)
      if (!Take(element, value.emplace_back())) return false;
  }
  return true;
}
}  // namespace

std::string JsonFields::Write(const std::vector<JsonField>& fields) {
  ordered_json object = ordered_json::object();
  for (const JsonField& field : fields) std::visit([&](const auto* value) { object[field.Key] = *value; }, field.Value);
  // Bytes that are not valid UTF-8 become replacement characters; the default handler would throw.
  return object.dump(-1, ' ', false, ordered_json::error_handler_t::replace);
}

bool JsonFields::Read(std::string_view json, const std::vector<JsonField>& fields) {
  // With exceptions switched off, broken text gives a discarded value, which is no object.
  const ordered_json object = ordered_json::parse(json, nullptr, false);
  if (!object.is_object()) return false;
  for (const JsonField& field : fields) {
    const auto found = object.find(field.Key);
    if (found != object.end() && !std::visit([&](auto* value) { return Take(*found, *value); }, field.Value))
      return false;
  }
  return true;
}
}  // namespace game
