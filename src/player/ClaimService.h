#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

namespace game {
struct CollectionPackOpeningResult;  // of the collection

// Why something was claimed, for statistics.
struct ClaimReason {
  std::string ClaimReasonType;
  int ClaimedRankOrStep = 0;
};

// The cards that came out of packs, by the type of the pack.
using PackResults = std::vector<std::pair<InventoryType, std::shared_ptr<const CollectionPackOpeningResult>>>;

struct ClaimRules {
  std::optional<ClaimReason> Reason = {};
  bool Sync = true;     // tells the server
  bool Forced = false;  // lifts the limit of boosters
  // The home screen is going to show how they arrive: until then its counters show what the player had before.
  bool IsSeenArriving = false;
  // Takes double keys and space trip balls, which only their events know.
  std::function<void(const RewardData&)> PlaceHolderInventoryClaimAction = {};
};

// Turns rewards into what the player owns. Everything that he is given comes through here: what he has won, bought or
// been sent.
class ClaimService final : public Service<ClaimService, ServiceScopeType::ApplicationScope> {
 public:
  // `mark` stores why there is nothing more to claim: a step is claimed, a life has left the inbox, coins are paid. It
  // is kept together with the rewards, or neither is, whenever the game ends. It runs first; an exception from it means
  // that nothing was claimed.
  PackResults ClaimRewards(std::span<const RewardData> rewards, const std::function<void()>& mark,
                           const ClaimRules& rules = {});
  PackResults ClaimReward(const RewardData& reward, const std::function<void()>& mark, const ClaimRules& rules = {}) {
    return ClaimRewards({&reward, 1}, mark, rules);
  }

 private:
  static void Grant(const RewardData& reward, const ClaimRules& rules);
  static void Take(const RewardData& reward, const ClaimRules& rules);
  static void AddToInventory(const RewardData& reward, const ClaimRules& rules);
};
}  // namespace game
