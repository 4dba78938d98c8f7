#pragma once
#include <cstdint>
#include <map>
#include <span>

#include "analytics/Payload.h"
#include "player/ClaimService.h"

namespace game {
// The name of an item in records: "time_booster".
std::string_view GetInventoryItemName(InventoryType type);
// [{"reward_type": "coin", "reward_amount": 100}], in the order of the list.
std::vector<Payload> RewardsForAnalytics(std::span<const RewardData> rewards);
// [{"reward_type": 2, "amount": 100}], which is the form that some events use.
std::vector<Payload> RewardsByNumber(std::span<const RewardData> rewards);
// The base data with the loaded level and these rewards, for all that is claimed.
Payload RewardClaimData(std::span<const RewardData> rewards);

// What a player has of each item, and how long his free times last.
class JsonInventory {
 public:
  // What he has at this moment.
  JsonInventory();
  // Nothing but these items.
  explicit JsonInventory(std::map<InventoryType, int64_t> amounts) : _amounts(std::move(amounts)) {}
  Payload Serialize() const;
  int64_t Coins() const { return AmountOf(InventoryType::Coin); }

 private:
  int64_t AmountOf(InventoryType type) const;
  std::map<InventoryType, int64_t> _amounts;
};

namespace GameAnalytics {
// For rewards, ClaimService sends this event with the reason that it was given. Code that takes or spends something
// sends it itself:
//   const JsonInventory before;
//   inventory.TrySpendItemAmount(InventoryType::Coin, cost);
//   GameAnalytics::SendInventoryChangedData({"NicknameChange"}, InventoryType::Coin, -cost, before);
void SendInventoryChangedData(const ClaimReason& reason, InventoryType type, int64_t change,
                              const JsonInventory& before);
// One booster was spent.
void SendBoosterUse(InventoryType booster, const JsonInventory& before);
// A chest was claimed that players fill by levels or by stars. `name` says which one.
constexpr auto LevelChestClaim = "LevelChestClaim", StarChestClaim = "StarChestClaim";
void SendChestClaimData(const std::string& name, std::span<const RewardData> rewards);
}  // namespace GameAnalytics
}  // namespace game
