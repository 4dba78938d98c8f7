#include "collection/ducks/DuckChestService.h"

#include "collection/season/CollectionService.h"

namespace game {
int DuckChestService::GetTotalDuckCount() const {
  return 0;
}
int DuckChestService::GetDuckCost(DuckChestType type) const {
  const auto* data = CollectionService::Instance().CurrentCollectionData();
  return data ? data->ChestOf(type).Ducks : 1000;
}
std::vector<RewardData> DuckChestService::GetDuckChestRewards(DuckChestType type) const {
  const auto* data = CollectionService::Instance().CurrentCollectionData();
  return data ? data->ChestOf(type).Rewards : std::vector<RewardData>();
}
bool DuckChestService::TryOpen(DuckChestType) {
  return false;
}
std::string DuckChestService::ClaimOf(DuckChestType type) {
  static constexpr const char* names[] = {"Green", "Blue", "Gold"};
  return std::string("DuckChest") + names[int(type)];
}
}  // namespace game
