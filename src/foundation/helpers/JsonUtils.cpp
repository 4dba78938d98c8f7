/*
 * Converts lists of texts or whole numbers to JSON arrays and back. Both parsers share Parsed and
 * differ only in the function that reads one element. An exception from that function discards the
 * elements read so far, so the caller gets the full list or nothing.
 */
#include "foundation/helpers/JsonUtils.h"

#include <nlohmann/json.hpp>

#include "engine/files/ParseJson.h"

namespace game {
using json = nlohmann::ordered_json;

namespace {
template <class T>
std::string Written(const std::vector<T>& list) {
  return json(list).dump(-1, ' ', false, json::error_handler_t::replace);
}
template <class T, class Read>
std::optional<std::vector<T>> Parsed(std::string_view text, Read read) {
  std::vector<T> list;
  if (text.empty()) return list;
  try {
    const json array = engine::ParseJson(text);
    if (!array.is_array()) return {};
    for (const json& element : array) list.push_back(read(element));
    return list;
  } catch (const std::exception&) {
    return {};
  }
}
}  // namespace

std::string JsonUtils::ConvertToJson(const std::vector<std::string>& list) {
  return Written(list);
}
std::string JsonUtils::ConvertToJson(const std::vector<int64_t>& list) {
  return Written(list);
}
std::optional<std::vector<std::string>> JsonUtils::ParseJson(std::string_view text) {
  return Parsed<std::string>(text, [](const json& element) {
    if (element.is_null()) return std::string();
    // Other kinds keep their JSON form: the number 5 becomes "5", and [1,2] becomes "[1,2]".
    return element.is_string() ? element.get<std::string>() : element.dump();
  });
}
std::optional<std::vector<int64_t>> JsonUtils::ParseJsonNumbers(std::string_view text) {
  return Parsed<int64_t>(text, [](const json& element) {
    // Numbers may also come as texts. stoll throws if the text does not begin with a number or the
    // number does not fit, which Parsed turns into nothing.
    if (element.is_string()) return int64_t(std::stoll(element.get<std::string>()));
    if (!element.is_number_integer()) throw std::invalid_argument("is no whole number");
    return element.get<int64_t>();
  });
}
}  // namespace game
