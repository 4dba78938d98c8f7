#pragma once
#include <fstream>
#include <nlohmann/json.hpp>

namespace game {
// The merge event of the stand-in server, as it stands in the catalogue.
inline nlohmann::json MergeEventOfTheDesk() {
  std::ifstream file(std::string(CONTENT_SOURCES) + "/../tools/live/answers/merge.json");
  return nlohmann::json::parse(file).at(nlohmann::json::json_pointer(
      "/answers/GET_AB_AND_SEGMENT_RELATED_DATA_MSG/GetAbAndSegmentRelatedDataResponseMessage/events/0"));
}
}  // namespace game
