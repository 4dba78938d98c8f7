#include "foundation/data/ServerJson.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <optional>
#include <utility>

#include "engine/files/ParseJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
using Json = nlohmann::ordered_json;

namespace {
struct Document {
  const Json Whole;
  mutable int WrongValues = 0;  // that were asked for
};
const Json& In(const void* json) {
  static const Json missing;
  return json ? *static_cast<const Json*>(json) : missing;
}

// The way from `whole` to one of its parts, as ".steps[1].target".
std::optional<std::string> WayTo(const void* part, const Json& whole) {
  if (part == &whole) return "";
  if (whole.is_structured())
    for (const auto& [key, value] : whole.items())
      if (const auto rest = WayTo(part, value)) return (whole.is_array() ? "[" + key + "]" : "." + key) + *rest;
  return {};
}

// Tells whoever runs the server. What is missing or empty may be so on purpose, what has another type is not. Of a text
// the log has only its place, because it may be a secret.
template <class T>
T Refuse(const std::shared_ptr<const void>& whole, const void* json, const char* wanted, T otherwise) {
  constexpr int mostLines = 20;
  const auto* document = static_cast<const Document*>(whole.get());
  const Json& value = In(json);
  if (json && value != "" && ++document->WrongValues <= mostLines)
    LogManager::LogWarning(LogTag::Backend, "The server has sent a wrong value: ${} should be {}, but is: {}",
                           WayTo(json, document->Whole).value_or(""), wanted,
                           value.is_number() ? value.dump() : value.type_name());
  return otherwise;
}
}  // namespace

ServerJson ServerJson::Parse(std::string_view text) {
  const auto document = std::make_shared<const Document>(ParseJson(text));
  if (!document->Whole.is_discarded()) return {document, &document->Whole};
  if (!text.empty()) LogManager::LogWarning(LogTag::Backend, "This is no JSON: {}", text.substr(0, 60));
  return {nullptr, nullptr};
}

ServerJson ServerJson::operator[](std::string_view key) const {
  const Json& object = In(_json);
  if (!object.is_object()) return Refuse(_whole, _json, "an object", ServerJson(nullptr, nullptr));
  const auto found = object.find(key);
  return {_whole, found == object.end() || found->is_null() ? nullptr : &*found};
}
std::vector<ServerJson> ServerJson::Elements() const {
  std::vector<ServerJson> elements;
  if (!In(_json).is_array()) return Refuse(_whole, _json, "a list", elements);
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
  const auto lower = std::make_shared<const Document>(LowerCaseKeys(In(_json)));
  return {lower, &lower->Whole};
}

int ServerJson::Integer(int otherwise) const {
  const Json& json = In(_json);
  const double number = json.is_string()   ? ParseNumber<double>(json.get<std::string>()).value_or(NAN)
                        : json.is_number() ? json.get<double>()
                                           : NAN;
  const bool fits = number == std::trunc(number) && std::abs(number) <= std::numeric_limits<int>::max();
  return fits ? int(number) : Refuse(_whole, _json, "a whole number", otherwise);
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
  return In(_json).is_boolean() ? In(_json).get<bool>() : Refuse(_whole, _json, "true or false", otherwise);
}
std::string ServerJson::Text() const {
  return In(_json).is_string() ? In(_json).get<std::string>() : std::string();
}
std::string ServerJson::ToJson() const {
  return _json ? In(_json).dump() : "{}";
}
}  // namespace game
