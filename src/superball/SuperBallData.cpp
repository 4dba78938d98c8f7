/*
 * Reads the super ball settings from the server's JSON text and switches the ball off if they
 * cannot be used.
 */
#include "superball/SuperBallData.h"

#include "abtest/services/AbData.h"
#include "foundation/logging/LogManager.h"

namespace game {
bool SuperBallData::AreNumbersUsable(int matchCount, int superPowerRocket) {
  // The upper limit applies to the rocket power alone: 100 passes, 101 does not.
  constexpr int mostThrees = 100;  // more than lie on any board
  return matchCount > 0 && superPowerRocket > 0 && superPowerRocket <= mostThrees;
}

SuperBallData SuperBallData::Parse(const std::string& text) {
  const ServerJson json = ServerJson::Parse(text);
  SuperBallData data{.IsAvailable = json["is_available"].Flag(),
                     .UnlockLevel = json["unlock_level"].Integer(),
                     .ShouldShowUnlockView = json["unlock_view"].Flag(),
                     .MatchCount = json["match_count"].Integer(),
                     .TimeReductions = json["time_reductions"].Integer(),
                     .SuperPowerRocket = json["super_power_rocket"].Integer(),
                     .TimeAdditionRatio = ReadNumbers<float>(json["time_addition_ratio"])};
  // The numbers matter only for an available ball; one that is switched off may come with zeros
  // and is no error.
  const bool isUsable =
      !json.IsMissing() && (!data.IsAvailable || AreNumbersUsable(data.MatchCount, data.SuperPowerRocket));
  if (isUsable) return data;
  LogManager::LogError(LogTag::SuperBall, "Can't parse super ball data: {}", text);
  // The other fields keep what was read, so callers must look at this flag first.
  data.IsAvailable = false;
  return data;
}
}  // namespace game
