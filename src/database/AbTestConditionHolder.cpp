#include "database/AbTestConditionHolder.h"

#include <nlohmann/json.hpp>

#include "engine/files/ParseJson.h"
#include "foundation/logging/LogManager.h"

namespace game {
using Json = nlohmann::ordered_json;

std::string AbTestConditionHolder::ToJson() const {
  Json list = Json::array();
  for (const auto& [id, name, value] : AbTestConditions)
    list.push_back({{"condition_id", id}, {"condition_name", name}, {"condition_value", value}});
  return Json{{"AbTestConditions", list}}.dump(-1, ' ', false, Json::error_handler_t::replace);
}
AbTestConditionHolder AbTestConditionHolder::FromJson(std::string_view text) {
  try {
    AbTestConditionHolder holder;
    const Json json = ParseJson(text, true);
    for (const Json& condition : json.at("AbTestConditions"))
      holder.AbTestConditions.push_back(
          {condition.at("condition_id"), condition.at("condition_name"), condition.at("condition_value")});
    return holder;
  } catch (const std::exception&) {
    LogManager::LogError(LogTag::Database, "Could not convert to condition holder json");
    return {};
  }
}
}  // namespace game
