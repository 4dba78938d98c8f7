#include "engine/files/ParseJson.h"

#include <nlohmann/json.hpp>

namespace engine {
constexpr int Deepest = 100;

static bool IsDeep(std::string_view text) {
  int depth = 0;
  bool isQuoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char letter = text[i];
    if (letter == '"') isQuoted = !isQuoted;
    if (isQuoted && letter == '\\') ++i;
    if (isQuoted) continue;
    if (letter == '[' || letter == '{') ++depth;
    if (letter == ']' || letter == '}') --depth;
    if (depth >= Deepest) return true;
  }
  return false;
}

nlohmann::ordered_json ParseJson(std::string_view text, bool throws) {
  using Json = nlohmann::ordered_json;
  // Only deep texts are parsed with a callback: with one, the library looks at a whole list again after each element.
  if (!IsDeep(text)) return Json::parse(text, nullptr, throws);
  const auto isKept = [](int depth, Json::parse_event_t, Json&) { return depth < Deepest; };
  return Json::parse(text, isKept, throws);
}
}  // namespace engine
