/*
 * Reads the prices for going on in a lost level. Every check comes before the one assignment, so a
 * text that throws leaves the earlier prices whole.
 */
#include "abtest/services/EgoAbService.h"

#include "abtest/services/AbData.h"

namespace game {
void EgoAbService::Initialize(const std::string& data) {
  if (IsOneOf(data, {"", "control", "not-available"})) return;
  const ServerJson json = ParseAbData(data);
  const auto costs = ReadNumbers<int>(json["costs"]);
  // Must come before the check of the smallest cost, since std::ranges::min needs at least one
  // element.
  if (costs.empty()) throw std::runtime_error("'costs' field in AbData JSON is null or empty!");
  if (std::ranges::min(costs) < 1)
    throw std::runtime_error("'costs' field in AbData JSON include a value smaller than zero!");
  for (const char* key : {"time-space-interaction", "space-ego-time-offer"})
    if (json[key].IsMissing()) throw std::runtime_error(fmt::format("'{}' field cannot find in AbData JSON!", key));
  _prices = {costs, json["time-space-interaction"].Flag()};
}
}  // namespace game
