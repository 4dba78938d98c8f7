#include "foundation/data/ServerJson.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/files/ParseJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
using Json = nlohmann::ordered_json;
static const Json& In(const void* json) {
  static const Json missing;
  return json ? *static_cast<const Json*>(json) : missing;
}

ServerJson ServerJson::Parse(std::string_view text) {
  const auto json = std::make_shared<const Json>(ParseJson(text));
  if (!json->is_discarded()) return {json, json.get()};
  if (!text.empty()) LogManager::LogWarning(LogTag::Backend, "This is no JSON: {}", text.substr(0, 60));
  return {nullptr, nullptr};
}

ServerJson ServerJson::operator[](std::string_view key) const {
  const Json& object = In(_json);
  const auto found = object.is_object() ? object.find(key) : object.end();
  return {_whole, found == object.end() || found->is_null() ? nullptr : &*found};
}
std::vector<ServerJson> ServerJson::Elements() const {
  std::vector<ServerJson> elements;
  if (In(_json).is_array())
    for (const Json& element : In(_json)) elements.push_back({_whole, &element});
  return elements;
}
static Json LowerCaseKeys(const Json& json) {
  if (!json.is_structured()) return json;
  Json lower = json.type();
  for (const auto& [key, value] : json.items())
    if (json.is_object())
      lower[ToLowerCase(key)] = LowerCaseKeys(value);
    else
      lower.push_back(LowerCaseKeys(value));
  return lower;
}
ServerJson ServerJson::WithLowerCaseKeys() const {
  if (!_json) return *this;
  const auto lower = std::make_shared<const Json>(LowerCaseKeys(In(_json)));
  return {lower, lower.get()};
}

int ServerJson::Integer(int otherwise) const {
  const Json& json = In(_json);
  const double number = json.is_string() ? ParseNumber<double>(json.get<std::string>()).value_or(NAN) : Number(NAN);
  const bool fits = number == std::trunc(number) && std::abs(number) <= std::numeric_limits<int>::max();
  return fits ? int(number) : otherwise;
}
int64_t ServerJson::Long(int64_t otherwise) const {
  const Json& json = In(_json);
  if (json.is_number_unsigned() && !std::in_range<int64_t>(json.get<uint64_t>())) return otherwise;
  return json.is_number_integer() ? json.get<int64_t>() : otherwise;
}
double ServerJson::Number(double otherwise) const {
  return In(_json).is_number() ? In(_json).get<double>() : otherwise;
}
bool ServerJson::Flag(bool otherwise) const {
  return In(_json).is_boolean() ? In(_json).get<bool>() : otherwise;
}
std::string ServerJson::Text() const {
  return In(_json).is_string() ? In(_json).get<std::string>() : std::string();
}
std::string ServerJson::ToJson() const {
  return _json ? In(_json).dump() : "{}";
}
}  // namespace game
