#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "database/dao/events/RivetPassMetaDao.h"
#include "events/rewards/ConditionalRewards.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
// What the server says of a season pass: a road of steps, each so many stars behind the one before. Each normal step
// has a reward on the free path and one on the premium path. Behind the last one follow extra steps, whose rewards are
// premium, too. Steps are numbered from 0, the extra ones included.
class RivetPassData {
 public:
  explicit RivetPassData(const std::string& json);
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  const ShopPriorities& Priorities() const { return _priorities; }
  int NormalStepCount() const { return int(_targets.size()); }
  int ExtraStepCount() const;
  int StepCount() const { return NormalStepCount() + ExtraStepCount(); }
  // The same for statistics, which count a repeated extra step only once.
  int ListedStepCount() const { return NormalStepCount() + int(At(PassPathType::Extra).Rewards.size()); }
  // The stars that lead there from the step before; 0 behind the last one.
  int Target(int step) const;

  // A reward by its path and its index on that path. It is shown as a chest if it has a ChestType or several parts. The
  // first premium reward stands for what the premium pass itself brings, and is never granted.
  const ChestRewardData& Reward(PassPathType path, int index) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

  // How far that many stars lead.
  struct Place {
    int Step = 0;   // the next one, which is the number of those that are reached
    int Stars = 0;  // towards it
    bool operator==(const Place&) const = default;
  };
  Place PlaceOf(int progress) const;
  bool IsComplete(int progress) const { return PlaceOf(progress).Step == StepCount(); }

  struct RewardPlace {
    PassPathType Path{};
    int Index = 0;
    bool operator==(const RewardPlace&) const = default;
  };
  // All that the player has reached and not claimed, in order; those for premium players only with `withPremium`.
  std::vector<RewardPlace> Unclaimed(const RivetPassMetaEntity& record, int progress, bool withPremium) const;

 private:
  struct Path {
    std::vector<ChestRewardData> Rewards;  // those of all players
    ConditionalOverrides Overrides;
    std::vector<ChestRewardData> CurrentRewards;
  };
  Path& At(PassPathType path) { return _paths[size_t(path)]; }
  const Path& At(PassPathType path) const { return _paths[size_t(path)]; }

  FeatureVariantData _variant;
  ShopPriorities _priorities;
  std::vector<int> _targets, _extraTargets;
  Path _paths[3];  // by PassPathType
  std::vector<ConditionalRewardPriority> _conditions;
  bool _repeatsLastExtraReward = false;
};
}  // namespace game
