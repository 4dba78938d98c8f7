#pragma once
#include <optional>
#include <string>
#include <vector>

#include "events/rewards/ConditionalRewards.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace game {
// Before which of the player's levels a rescue level comes.
struct RescueLevelDatum {
  int AppearLevel = 0;
  std::string LevelName;
};

// How rescue levels are set up: the server's document, or the shipped one.
class RescueFeatureData {
 public:
  RescueFeatureData() = default;
  // With a text that is no such document, there are no rescue levels.
  explicit RescueFeatureData(const std::string& json);

  bool IsAvailable() const { return _isAvailable; }
  // For how many levels ahead files are fetched.
  int DownloadThreshold() const { return _downloadThreshold; }
  // Null if there is none. After the last level of the list, some come again and again.
  const RescueLevelDatum* TryGetRescueLevelAt(int level) const;
  std::optional<RewardData> TryGetReward(RescueLevelLayoutType layout, int level) const;
  // Picks the rewards anew, when the player can see other things than before.
  void UpdateRewardData();

 private:
  struct RewardRow {
    RescueLevelLayoutType Layout{};
    int From = 0, To = 0;
  };
  int LoopPeriod() const;

  bool _isAvailable = false;
  int _downloadThreshold = 0;
  std::vector<RescueLevelDatum> _levels, _loopLevels;
  std::vector<RewardRow> _rewardRows;
  ConditionalEventRewardData _rewards;  // a list for each row
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
