#pragma once
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

namespace game {
// Why something was claimed, for statistics.
struct ClaimReason {
  std::string ClaimReasonType;
  int ClaimedRankOrStep = 0;

  // The statistics also know these two reasons, for which the game has no reward now.
  static constexpr const char *HelmetRushRewardClaim = "HelmetRushRewardClaim",
                              *CollectionStageEndReward = "CollectionStageEndReward";
};

// Where merge energy comes from. Total counts all energy, and is also for claims that have no source of their own.
enum class EnergyClaimSource { Total = 1, RewardedItem, Event, Level };

struct ClaimRules {
  std::optional<ClaimReason> Reason = {};
  bool Sync = true;     // tells the server
  bool Forced = false;  // lifts the limit of boosters
  // The home screen is going to show how they arrive: until then its counters show what the player had before.
  bool IsSeenArriving = false;
  // It was paid for, or the server hands it out only once. InventorySync grants it anew if another phone's inventory
  // has taken the place of this one's before the server had heard of it.
  bool IsGivenOnce = false;
  // Takes double keys and space trip balls, which only their events know.
  std::function<void(const RewardData&)> PlaceHolderInventoryClaimAction = {};
};

// Turns rewards into what the player owns. Everything that he is given comes through here: what he has won, bought or
// been sent. Card packs are opened at once, and wait in CardPacks until they are shown.
class ClaimService final : public Service<ClaimService, ServiceScopeType::ApplicationScope> {
 public:
  // `mark` stores why there is nothing more to claim: a step is claimed, a life has left the inbox, coins are paid. It
  // is kept together with the rewards, or neither is, whenever the game ends. It runs first; an exception from it means
  // that nothing was claimed.
  void ClaimRewards(std::span<const RewardData> rewards, const std::function<void()>& mark,
                    const ClaimRules& rules = {});
  void ClaimReward(const RewardData& reward, const std::function<void()>& mark, const ClaimRules& rules = {}) {
    ClaimRewards({&reward, 1}, mark, rules);
  }

  // How much of a reward the claims for that reason have really brought since the last call: there may have been less
  // room. For whoever shows the rewards.
  int TakeGain(const std::string& claimReasonType, const RewardData& reward);

  // Merge energy is kept by its event, which sets this function. It runs inside the write of the claim; the reason is
  // empty if the claim has none.
  using EnergyTaker = Callback<int, EnergyClaimSource, const ClaimReason&>;
  void SetEnergyTaker(EnergyTaker taker) { _energyTaker = std::move(taker); }

 private:
  void Grant(const RewardData& reward, const ClaimRules& rules);
  void Take(const RewardData& reward, const ClaimRules& rules);
  void TakeEnergy(int amount, const ClaimRules& rules) const;
  void AddToInventory(const RewardData& reward, const ClaimRules& rules);

  EnergyTaker _energyTaker;
  std::map<std::string, std::map<InventoryType, int>> _gains;  // by the type of the reason
};
}  // namespace game
