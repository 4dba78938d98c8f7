#include "engine/files/ParseJson.h"

#include <nlohmann/json.hpp>

namespace engine {
nlohmann::ordered_json ParseJson(std::string_view text, bool throws) {
  using Json = nlohmann::ordered_json;
  constexpr int deepest = 100;
  const auto isKept = [](int depth, Json::parse_event_t, Json&) { return depth < deepest; };
  return Json::parse(text, isKept, throws);
}
}  // namespace engine
