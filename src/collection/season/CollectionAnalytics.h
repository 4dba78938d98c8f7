#pragma once
#include <span>

#include "collection/cards/CollectionCardService.h"

// Analytics events about the card collection. Each reports the state of the season at that moment.
namespace game::GameAnalytics {
// The player has seen the start dialog.
void SendCollectionStart();
// `result` is 1 or 2 if that stage is complete and brings the badge `newBadgeId`, which the player does not have yet.
// It is -1 or -2 if the season ends in that stage.
void SendCollectionResult(int result, int newBadgeId);
enum class CollectionPageStatus { Available = 1, Downloading, Other };
void SendCollectionTabClick(CollectionPageStatus status);
// `lastCards` are those that came last, of any set.
void SendCollectionSetComplete(SetId set, bool isWild, std::span<const int> lastCards);

void SendCollectionPackOpen(InventoryType pack, const CollectionCardService::AddCardResult& cards, bool didPityTrigger,
                            const std::optional<ClaimReason>& reason);
void SendCollectionWildCardOpen(const CollectionCardService::AddCardResult& card,
                                const std::optional<ClaimReason>& reason);
// A pack was opened for which the best missing card was certain.
void SendCollectionThreshold();

struct DuckChestOpening {
  int ChestId = 0;  // from 1 on
  std::vector<RewardData> Rewards = {};
  int DuckCost = 0;
  std::vector<std::pair<int, int>> UsedCards = {};  // and how many of each, in the order in which they were taken
  int ZombieDuckGenerated = 0;                      // since the last card was worth more than was needed
};
void SendCollectionDuckChestOpen(const DuckChestOpening& chest);

// Cards between players. Without a team its id is 0.
void SendCollectionCardSend(int sentFrom, int cardId, int64_t receiver, int64_t teamId);
void SendCollectionCardRequest(int requestedFrom, int cardId, int64_t teamId);
void SendCollectionCardReceive(int cardId, int64_t sender, bool isNewCard);
}  // namespace game::GameAnalytics
