#pragma once
#include <optional>
#include <string>
#include <vector>

#include "analytics/events/ItemHuntRecords.h"
#include "events/standings/RankRewards.h"

namespace game {
class ServerJson;

// The modes in which everything that is found counts several times for some minutes. What players find outside of them
// fills a bar, and each full bar starts the next mode.
class ItemHuntBoostModes {
 public:
  using Mode = ItemHuntInfo::BoostMode;
  explicit ItemHuntBoostModes(const ServerJson& json);

  // Which bar a number of points has come to, counted since the event began.
  struct Place {
    int Index = -1;              // of the mode that this bar starts; -1 after the last one
    int Progress = -1;           // in that bar
    int ActivationCount = 0;     // how many modes have begun
    int64_t ActiveDuration = 0;  // and how many seconds they have run
  };
  // `running`: the mode whose bar these points have just filled runs for that many seconds more. `seed` chooses the
  // modes if they come at random.
  Place PlaceOf(int points, std::optional<int64_t> running, int seed) const;

  const std::vector<Mode>& All() const { return _modes; }
  int LoopType() const { return _loopType; }
  // Whether the dialog opens by itself when that many modes have begun.
  bool ShouldShow(int activationCount) const { return _forceOpenCount == -1 || activationCount <= _forceOpenCount; }

 private:
  std::vector<Mode> _modes;
  int _loopType = 0;  // what follows the last mode: -1 none, 0 random ones, else this many of the last ones in turn
  int _forceOpenCount = 0;
};

// What the server says of an item hunt.
class ItemHuntEventData {
 public:
  explicit ItemHuntEventData(const std::string& json);
  bool IsUsable() const { return _isThere; }

  bool IsEnabled = false, ShowUnlockView = false;
  int UnlockLevel = 0;
  int LastJoinDuration = 0;  // seconds before the end in which nobody can join any more
  std::string MatchConfigId;
  FeatureVariantData Variant;
  std::optional<ItemHuntBoostModes> BoostModes;

  // What a rank pays, from 1 on. Other ranks get nothing.
  std::vector<RewardData> RankRewards(int rank) const { return RewardsOfRank(_rankRewards, rank); }
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  bool _isThere;
  ConditionalEventRewardData _rankRewards;
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
