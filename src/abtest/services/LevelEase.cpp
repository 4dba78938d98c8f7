/*
 * Reads three lists of level changes from the server's document and passes them to
 * LevelModifierService one level at a time, then asks LevelDataService for a reload.
 */
#include "abtest/services/LevelEase.h"

#include <algorithm>

#include "abtest/services/AbData.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelModifierService.h"

namespace game {
LevelEase LevelEase::FromJson(const ServerJson& document) {
  return {ReadNumbers<int>(document["extra_level_durations"]), ReadNumbers<float>(document["extra_durations_ratio"]),
          ReadNumbers<float>(document["decrease_item_ratio"])};
}
void LevelEase::Consume(int firstLevel, LevelModifierReason reason) const {
  const auto at = [](const auto& list, size_t level) { return level < list.size() ? list[level] : 0; };
  constexpr size_t mostLevels = 50;  // the lists come from the server
  // The longest list decides how many levels are changed, and shorter ones are filled up with 0.
  // Two durations and six item ratios change six levels, the last four without extra seconds.
  const size_t levels = std::min(
      std::max({LevelExtraDurations.size(), LevelExtraDurationsRatio.size(), DecreaseItemRatio.size()}), mostLevels);
  for (size_t i = 0; i < levels; ++i)
    LevelModifierService::Instance().ConsumeLevelModificationData(firstLevel + int(i), at(LevelExtraDurations, i),
                                                                  reason, at(LevelExtraDurationsRatio, i),
                                                                  at(DecreaseItemRatio, i));
  // Must follow the loop, so that the reload comes after all changes are handed over.
  LevelDataService::Instance().OnLevelReloadRequired();
}
}  // namespace game
