#pragma once
#include "collection/season/CollectionFeatureData.h"
#include "foundation/scopes/Service.h"

namespace game {
// Second copies of cards are worth ducks, and ducks open chests.
class DuckChestService final : public Service<DuckChestService, ServiceScopeType::ApplicationScope> {
 public:
  // All that the player has. Whoever shows it takes off what is delayed (DelayedRewardService, InventoryType::Duck):
  // ducks from doubles are, from the moment in which a pack is opened. Who shows them flying takes them over there.
  int GetTotalDuckCount() const;
  Event<> OnDuckAmountChanged;

  int GetDuckCost(DuckChestType type) const;
  std::vector<RewardData> GetDuckChestRewards(DuckChestType type) const;
  // Pays the ducks and opens the chest's packs, which wait in CardPacks under its claim. False, and nothing happens,
  // where there are too few ducks or no season is played.
  bool TryOpen(DuckChestType type);
  static std::string ClaimOf(DuckChestType type);
};
}  // namespace game
