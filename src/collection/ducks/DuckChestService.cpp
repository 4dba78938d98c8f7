/*
 * Counts ducks from two sources, the season's own counter and the worth of spare card copies, and
 * pays for chests out of both. TryOpen checks the season and the total, then claims the rewards
 * and takes the payment within one change of the season's data. The loose ducks of the counter go
 * first, and TakeDuplicates covers the rest with cards. What a card is worth beyond the need goes
 * back into the counter, so no ducks are lost.
 */
#include "collection/ducks/DuckChestService.h"

#include <algorithm>

#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionAnalytics.h"
#include "collection/season/CollectionService.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "player/ClaimService.h"

namespace game {
namespace {
// Takes second copies until their ducks are enough: golden ones first, then those of which there are most. Returns by
// how much the last one was worth more than was needed.
int TakeDuplicates(int ducks, std::vector<std::pair<int, int>>& taken) {
  std::vector<std::pair<const Card*, int>> spare;
  // One copy of each card is kept: of four owned, three are spare.
  for (const auto& [id, amount] : CollectionCardService::GetAllOwnedCards())
    if (const Card* const card = CollectionCardService::GetCardDatumById(id); card && amount > 1)
      spare.emplace_back(card, amount - 1);
  const auto rank = [](const auto& each) {
    // Among equal rarity and equal number of spares, the card with fewer ducks goes first, then
    // the one with the lower id. The number falls with each copy taken, so the choice is made anew
    // in every round.
    return std::tuple(each.first->Rarity, each.second, -each.first->Ducks, -each.first->Id);
  };
  while (ducks > 0) {
    const auto next = std::ranges::max_element(spare, {}, rank);
    Assert(next != spare.end(), "more ducks are counted than there are");
    ducks -= next->first->DuckValue();
    const auto known = std::ranges::find(taken, next->first->Id, &std::pair<int, int>::first);
    if (known == taken.end())
      taken.emplace_back(next->first->Id, 1);
    else
      ++known->second;
    if (--next->second == 0) spare.erase(next);
  }
  for (const auto& [id, amount] : taken) CollectionCardDao::Instance().AddCardAmount(id, -amount);
  // For 7 ducks and copies worth 5 each, two are taken: 7, 2, -3, and 3 is returned.
  return -ducks;
}
}  // namespace

int DuckChestService::GetTotalDuckCount() const {
  return CollectionService::Instance().GetZombieDuckAmount() + CollectionCardService::GetDuplicateCardDuckAmount();
}
int DuckChestService::GetDuckCost(DuckChestType type) const {
  static constexpr int otherwise[] = {250, 500, 1000};
  const auto* data = CollectionService::Instance().CurrentCollectionData();
  // Without season data, or with a cost of zero or less in it, the fixed price applies. The type's
  // number is the index there, so it must be 0, 1 or 2.
  const int cost = data ? data->ChestOf(type).Ducks : 0;
  return cost > 0 ? cost : otherwise[int(type)];
}
std::vector<RewardData> DuckChestService::GetDuckChestRewards(DuckChestType type) const {
  const auto* data = CollectionService::Instance().CurrentCollectionData();
  return data ? data->ChestOf(type).Rewards : std::vector<RewardData>();
}
std::string DuckChestService::ClaimOf(DuckChestType type) {
  return "DuckChest" + EnumText(type);
}

bool DuckChestService::TryOpen(DuckChestType type) {
  auto& season = CollectionService::Instance();
  const int cost = GetDuckCost(type), available = GetTotalDuckCount();
  if (!season.IsPlaying()) return false;
  if (available < cost) {
    LogManager::LogWarning(LogTag::Collection, "Not enough Ducks to consume. Required: {0}, Available: {1}", cost,
                           available);
    return false;
  }
  GameAnalytics::DuckChestOpening chest{
      .ChestId = int(type) + 1, .Rewards = GetDuckChestRewards(type), .DuckCost = cost};
  season.Change([&](CollectionMetaEntity& meta) {
    const auto pay = [&] {
      const int loose = std::min(meta.ZombieDuckCounter, cost);
      chest.ZombieDuckGenerated = TakeDuplicates(cost - loose, chest.UsedCards);
      // With 4 loose ducks and a cost of 11, cards must bring 7. If they bring 10, 3 come back and
      // the counter goes from 4 to 4 + 3 - 4 = 3.
      meta.ZombieDuckCounter += chest.ZombieDuckGenerated - loose;
    };
    ClaimService::Instance().ClaimRewards(chest.Rewards, pay, {.Reason = ClaimReason{ClaimOf(type), chest.ChestId}});
  });
  // Sent after the change, because `pay` fills in the used cards and the returned ducks only while
  // that runs.
  GameAnalytics::SendCollectionDuckChestOpen(chest);
  return true;
}
}  // namespace game
