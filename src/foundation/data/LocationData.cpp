#include "foundation/data/LocationData.h"

#include <nlohmann/json.hpp>

#include "foundation/logging/LogManager.h"

namespace game {
using Json = nlohmann::ordered_json;

std::optional<LocationData> LocationData::ParseLocationData(std::string_view json) {
  if (json.empty()) return {};
  try {
    const Json object = Json::parse(json);
    const auto text = [&](const char* name) {
      const Json& member = object.at(name);
      return member.is_null() ? std::string() : member.get<std::string>();
    };
    return LocationData{text("iso_code"), text("iso_sub_code")};
  } catch (const std::exception& error) {
    LogManager::LogError(LogTag::RemoteConfig, "LocationData has errors while parsing location data: {}", error.what());
    return {};
  }
}
std::string LocationData::ConvertToJson(const std::optional<LocationData>& location) {
  const Json none;
  const Json object = {{"iso_code", location ? Json(location->IsoCode) : none},
                       {"iso_sub_code", location ? Json(location->IsoSubCode) : none}};
  return object.dump(-1, ' ', false, Json::error_handler_t::replace);
}
}  // namespace game
