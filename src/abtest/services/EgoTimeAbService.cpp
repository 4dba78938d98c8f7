/*
 * Reads how many seconds each offer to go on brings, and picks the step by the offers declined
 * since the last win. Initialize begins with Reset, so a text that names no test, or is no JSON,
 * leaves the default times.
 */
#include "abtest/services/EgoTimeAbService.h"

#include "abtest/services/AbData.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
void EgoTimeAbService::Initialize(const std::string& data) {
  Reset();
  if (IsOneOf(data, {"", "not-available", "off", "control"})) return;
  const ServerJson json = ParseAbData(data), scope = json["fail_scope"];
  for (const char* key : {"time_ego", "space_ego"})
    if (json[key].IsMissing()) throw std::runtime_error(fmt::format("'{}' is missing", key));
  EgoTimes read{ReadNumbers<int>(json["time_ego"]), ReadNumbers<int>(json["space_ego"]),
                scope["time_fail"].Number() == 1, scope["space_fail"].Number() == 1};
  if (std::ranges::any_of(read.Time, [](int seconds) { return seconds < 1; }))
    throw std::runtime_error("'time_ego' sells no time");
  // An empty list takes the defaults that Reset has just put back, which keeps both lists from
  // being empty, as At requires.
  if (read.Time.empty()) read.Time = _times.Time;
  if (read.Space.empty()) read.Space = _times.Space;
  _times = read;
  if (!read.CountTimeAsFail && !read.CountSpaceAsFail)
    throw std::runtime_error("All fail scopes are disabled. This AB test won't be able to work!");
}

int EgoTimes::FailCount() const {
  auto& player = UserPropertiesDao::Instance();
  int count = 0;
  if (CountTimeAsFail) count += player.NonBoughtTimeEgoCountBeforeLevelWin();
  if (CountSpaceAsFail) count += player.NonBoughtSpaceEgoCountBeforeLevelWin();
  if (count >= 0) return count;
  LogManager::LogError(LogTag::AbTest, "Fail count for ego time AB is negative! ({0}) Resetting...", count);
  return 0;
}
int EgoTimes::At(const std::vector<int>& steps) const {
  // With the default times, 2 fails give 120 seconds, and 9 fails give the last step, 300. The
  // cast relies on FailCount never being negative.
  return steps[std::min(size_t(FailCount()), steps.size() - 1)];
}
}  // namespace game
