#include "collection/cards/CollectionCardService.h"

#include <algorithm>

#include "database/dao/CollectionDaos.h"

namespace game {
const std::vector<Card>& CollectionCardService::AllCards() const {
  static const std::vector<Card> none;
  return _catalogue ? _catalogue->Cards : none;
}
const Card* CollectionCardService::GetCardDatumById(int cardId) const {
  return _catalogue ? _catalogue->Find(cardId) : nullptr;
}
int CollectionCardService::GetCardAmount(int cardId) const {
  return CollectionCardDao::Instance().GetCardAmount(cardId);
}
int CollectionCardService::GetNumberOfCardsNeededForSetCompletion(SetId set) const {
  int missing = 0;
  for (int place = 1; place <= SetId::Cards; ++place) missing += !IsCardOwned(set.CardId(place));
  return missing;
}
bool CollectionCardService::AreThereAnyMissingCards() const {
  return std::ranges::any_of(AllCards(), [&](const Card& card) { return !IsCardOwned(card.Id); });
}
}  // namespace game
