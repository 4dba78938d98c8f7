/*
 * Answers questions about cards by joining two sources on each call: the season's catalogue in
 * CollectionContent, which may still be null, and the player's copies in CollectionCardDao. No
 * result is kept here, so a change to either shows in the next call. AddCards stores the copies
 * first, then reports new cards and full sets to CollectionService, and last passes the ducks for
 * second copies to DelayedRewardService.
 */
#include "collection/cards/CollectionCardService.h"

#include <algorithm>

#include "collection/cards/CollectionContent.h"
#include "collection/season/CollectionService.h"
#include "foundation/logging/LogManager.h"
#include "player/DelayedRewardService.h"

namespace game {
bool CollectionCardService::IsInitialized() {
  return bool(CollectionContent::Instance().Cards());
}
const std::vector<Card>& CollectionCardService::AllCards() {
  // Static, because the function returns a reference, which must outlive the call.
  static const std::vector<Card> none;
  const auto& catalogue = CollectionContent::Instance().Cards();
  return catalogue ? catalogue->Cards : none;
}
const Card* CollectionCardService::GetCardDatumById(int cardId) {
  const auto& catalogue = CollectionContent::Instance().Cards();
  return catalogue ? catalogue->Find(cardId) : nullptr;
}

int CollectionCardService::GetCardAmount(int cardId) const {
  return CollectionCardDao::Instance().GetCardAmount(cardId);
}
std::map<int, int> CollectionCardService::GetAllOwnedCards() {
  std::map<int, int> cards;
  for (const auto& card : CollectionCardDao::Instance().GetAllEntries()) cards[card->Id] = card->Amount;
  return cards;
}
int CollectionCardService::GetNumberOfCardsNeededForSetCompletion(SetId set) const {
  int missing = 0;
  for (int place = 1; place <= SetId::Cards; ++place) missing += !IsCardOwned(set.CardId(place));
  return missing;
}
bool CollectionCardService::AreThereAnyMissingCards() {
  const auto owned = GetAllOwnedCards();
  return std::ranges::any_of(AllCards(), [&](const Card& card) { return !owned.contains(card.Id); });
}
int CollectionCardService::GetDuplicateCardDuckAmount() {
  int ducks = 0;
  // One copy of each card is left out: three copies of a card worth 5 ducks give 5 * (3 - 1) = 10.
  for (const auto& [id, amount] : GetAllOwnedCards())
    if (const Card* const card = GetCardDatumById(id)) ducks += card->DuckValue() * (amount - 1);
  return ducks;
}

auto CollectionCardService::GetAvailableForRequestCards() -> std::vector<AvailableForRequest> {
  const auto owned = GetAllOwnedCards();
  std::vector<AvailableForRequest> sets;
  for (const Card& card : AllCards()) {
    if (owned.contains(card.Id)) continue;
    // Compares with the last group only, so the cards of a set must lie side by side in AllCards,
    // or the set would be listed twice.
    if (sets.empty() || sets.back().Set != card.Set()) sets.push_back({card.Set()});
    ++sets.back().MissingCardCount;
    if (card.Rarity == CardRarity::Common) sets.back().CardIds.push_back(card.Id);
  }
  // Fewest missing cards first, then more common ones among them, then the higher set number: (2,
  // -2) comes before (2, -1).
  std::ranges::sort(sets, {}, [](const AvailableForRequest& each) {
    return std::tuple(each.MissingCardCount, -int(each.CardIds.size()), -each.Set.Number);
  });
  return sets;
}
bool CollectionCardService::AreThereAnyAvailableForRequestCards() {
  return std::ranges::any_of(GetAvailableForRequestCards(), [](const auto& set) { return !set.CardIds.empty(); });
}

auto CollectionCardService::AddCards(std::span<const int> cardIds) -> AddCardResult {
  auto& season = CollectionService::Instance();
  AddCardResult result;
  std::vector<SetId> sets;  // with new cards, in their order
  std::map<SetId, int> newInSet;
  for (const int id : cardIds) {
    // Asked before the copy is added. An id that comes twice in cardIds is therefore new at first
    // and a second copy after that.
    const bool isNew = !IsCardOwned(id);
    CollectionCardDao::Instance().AddCardAmount(id, 1);
    result.Cards.push_back({id, isNew});
    if (!isNew) {
      if (const Card* const card = GetCardDatumById(id)) result.DucksAdded += card->DuckValue();
      continue;
    }
    season.OnNewCardAcquired(id);
    if (newInSet[SetId::OfCard(id)]++ == 0) sets.push_back(SetId::OfCard(id));
  }
  // Waits until all copies are stored. The second value is how many cards the set had before:
  // Cards - 2 if two are new.
  for (const SetId set : sets)
    if (CheckAllCardsInSetOwned(set) && season.OnSetCompleted(set))
      result.CompletedSets.push_back({set.Number, SetId::Cards - newInSet[set]});
  // Second copies alone leave `sets` empty, so an album that was full before is not reported
  // again.
  result.IsAlbumFull = !sets.empty() && !AreThereAnyMissingCards();
  if (result.DucksAdded > 0)
    DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Duck, result.DucksAdded);
  return result;
}
void CollectionCardService::RemoveCard(int cardId) {
  if (!IsCardOwned(cardId))
    return LogManager::LogError(LogTag::Collection, "Cannot remove card ID {0} as it is not owned.", cardId);
  CollectionCardDao::Instance().AddCardAmount(cardId, -1);
}
void CollectionCardService::RemoveAllCards() {
  CollectionCardDao::Instance().ClearAllCards();
}
}  // namespace game
