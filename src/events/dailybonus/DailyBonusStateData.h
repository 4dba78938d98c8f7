#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/dailybonus/DailyBonusFeatureData.h"

namespace game {
// The board of a day: what is on it, and which of its gifts are open. It is stored as a short text:
//   812,1|0|0|1|0|0|0|0|0|0|0|0,1:2:10|2:50:10|10:1:10|11:1:10
struct DailyBonusStateData {
  static constexpr size_t GiftCount = 12, MatchCount = 3, RewardCount = GiftCount / MatchCount;

  int Id = 0;                                                    // the day's GetDailyBonusId
  std::vector<int> RevealedGifts = std::vector<int>(GiftCount);  // 1 for those that are open
  std::vector<DailyBonusReward> BoardRewards{};                  // each lies there MatchCount times

  std::string Serialize() const;
  // None if the text is no such record. Earlier versions of the game wrote it without rewards.
  static std::optional<DailyBonusStateData> Deserialize(std::string_view text);
  bool IsWhole() const { return RevealedGifts.size() == GiftCount && BoardRewards.size() == RewardCount; }
};
}  // namespace game
