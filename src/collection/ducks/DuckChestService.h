#pragma once
#include "collection/season/CollectionFeatureData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Second copies of cards are worth ducks, and ducks open chests.
class DuckChestService final : public Service<DuckChestService, ServiceScopeType::ApplicationScope> {
 public:
  // All that the player has. Ducks from second copies are delayed from the moment in which their pack is opened
  // (DelayedRewardService, InventoryType::Duck) until they were seen flying, so counters must take them off.
  int GetTotalDuckCount() const;
  Event<> OnDuckAmountChanged;

  int GetDuckCost(DuckChestType type) const;
  std::vector<RewardData> GetDuckChestRewards(DuckChestType type) const;
  // Pays the ducks and opens the chest's packs, which wait in CardPacks under its claim. Returns false, and does
  // nothing, if there are too few ducks or no season is played.
  bool TryOpen(DuckChestType type);
  static std::string ClaimOf(DuckChestType type);
};
}  // namespace game
