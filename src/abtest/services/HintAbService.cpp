/*
 * Turns the text of the hint test into a full set of hint timings and swaps it in at the end, once
 * every field has been read.
 */
#include "abtest/services/HintAbService.h"

#include "abtest/services/AbData.h"

namespace game {
void HintAbService::Initialize(const std::string& data) {
  // These texts change nothing, so data from an earlier call stays until Reset.
  if (IsOneOf(data, {"", "control", "not-available"})) return;
  const ServerJson json = ParseAbData(data);
  game::HintAbData read{.HintCooldowns = ReadNumbers<float>(json["hint_cooldowns"]),
                        .HintDuration = float(json["hint_duration"].Number()),
                        .CycleCooldowns = ReadNumbers<float>(json["cycle_cooldowns"]),
                        .IsSmartHint = json["is_smart"].Flag()};
  // Without any wait hints would never stop.
  const game::HintAbData builtIn;
  // Only an empty list is replaced: a cycle list of {0} stays, and means no repeats.
  if (read.HintCooldowns.empty()) read.HintCooldowns = builtIn.HintCooldowns;
  if (read.CycleCooldowns.empty()) read.CycleCooldowns = builtIn.CycleCooldowns;
  _data = std::move(read);
}
}  // namespace game
