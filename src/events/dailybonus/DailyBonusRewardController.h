#pragma once
#include <vector>

#include "events/dailybonus/DailyBonusFeatureData.h"

namespace game {
class IRandom;

// Draws what lies on the board. The same chance and the same rewards give the same board.
class DailyBonusRewardController {
 public:
  // Four of them. Where the server's document does not have as many, the game's own serves.
  static std::vector<DailyBonusReward> GetDailyBonusRewards(IRandom& random);
  // In the order in which they are drawn.
  static std::vector<DailyBonusReward> GetESSortedRewards(IRandom& random,
                                                          const std::vector<DailyBonusReward>& rewards);
  // The first four of these; what cannot be won now gives its place to one of the others.
  static std::vector<DailyBonusReward> TrySelectDailyBonusRewards(std::vector<DailyBonusReward> sorted);
  // Card packs are worth something during a season only.
  static bool CanBeWon(const DailyBonusReward& reward);
};
}  // namespace game
