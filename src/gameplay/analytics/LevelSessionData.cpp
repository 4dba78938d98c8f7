/*
 * Turns a session record into JSON text and back by passing one of two visitors to the `Keys` of
 * each struct, so both directions share one list of names. Nested structs and lists are handled by
 * recursion.
 */
#include "gameplay/analytics/LevelSessionData.h"

#include <nlohmann/json.hpp>

namespace game {
using Json = nlohmann::ordered_json;

namespace {
struct Writer {
  Json Written = Json::object();
  void operator()(const char* key, const auto& value) { Written[key] = ToJson(value); }

  template <class T>
  static Json ToJson(const T& value) {
    // Any class type other than a vector must offer `Keys`. Plain numbers and flags are stored as
    // they are.
    if constexpr (std::is_class_v<T>) {
      Writer writer;
      T::Keys(value, writer);
      return std::move(writer.Written);
    } else {
      return value;
    }
  }
  template <class T>
  static Json ToJson(const std::vector<T>& list) {
    // An explicit array makes an empty list appear as [] and not as null.
    Json all = Json::array();
    for (const T& value : list) all.push_back(ToJson(value));
    return all;
  }
};

// Throws if a value has the wrong type. Members without a key in the record keep their values.
struct Reader {
  const Json& Record;
  void operator()(const char* key, auto& value) {
    if (const auto found = Record.find(key); found != Record.end()) Read(*found, value);
  }

  template <class T>
  static void Read(const Json& json, T& value) {
    if constexpr (std::is_class_v<T>) {
      Reader reader{json};
      T::Keys(value, reader);
    } else {
      value = json.get<T>();
    }
  }
  template <class T>
  static void Read(const Json& json, std::vector<T>& list) {
    // Elements are appended, so `list` must start empty.
    for (const Json& element : json) Read(element, list.emplace_back());
  }
};
}  // namespace

std::string LevelSessionData::Serialize() const {
  return Writer::ToJson(*this).dump();
}
bool LevelSessionData::Deserialize(std::string_view json) try {
  // Reading into a fresh record keeps the current one intact if an exception comes halfway.
  LevelSessionData read;
  Reader::Read(Json::parse(json), read);
  *this = std::move(read);
  return true;
} catch (const Json::exception&) {
  return false;
}
}  // namespace game
