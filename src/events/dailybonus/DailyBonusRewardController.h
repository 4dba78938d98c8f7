#pragma once
#include <vector>

#include "events/dailybonus/DailyBonusFeatureData.h"

namespace game {
class IRandom;

// Draws what lies on the board. The same `random` and the same rewards give the same board.
class DailyBonusRewardController {
 public:
  // Four rewards. If the server's settings do not have enough, the shipped ones are used.
  static std::vector<DailyBonusReward> GetDailyBonusRewards(IRandom& random);
  // In the order in which they are drawn.
  static std::vector<DailyBonusReward> GetESSortedRewards(IRandom& random,
                                                          const std::vector<DailyBonusReward>& rewards);
  // The first four of `sorted`. One that cannot be won now is replaced by one of the others.
  static std::vector<DailyBonusReward> TrySelectDailyBonusRewards(std::vector<DailyBonusReward> sorted);
  // Card packs are worth something during a season only.
  static bool CanBeWon(const DailyBonusReward& reward);
};
}  // namespace game
