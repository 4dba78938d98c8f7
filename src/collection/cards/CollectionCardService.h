#pragma once
#include <functional>
#include <map>

#include "collection/cards/CardCatalogue.h"
#include "foundation/scopes/Service.h"

namespace game {
// The cards of the season, and how many of each the player has.
class CollectionCardService final : public Service<CollectionCardService, ServiceScopeType::ApplicationScope> {
 public:
  // Whether the season's cards are known. They stay so as long as it is played, whatever scene is open.
  bool IsInitialized() const { return bool(_catalogue); }
  // Empty before.
  const std::vector<Card>& AllCards() const;
  // Null for one that the season does not have.
  const Card* GetCardDatumById(int cardId) const;

  int GetCardAmount(int cardId) const;
  bool IsCardOwned(int cardId) const { return GetCardAmount(cardId) > 0; }
  int GetNumberOfCardsNeededForSetCompletion(SetId set) const;
  bool CheckAllCardsInSetOwned(SetId set) const { return GetNumberOfCardsNeededForSetCompletion(set) == 0; }
  bool AreThereAnyMissingCards() const;

  // Cards that the player did not have before, in the order in which they came.
  Event<const std::vector<int>&> OnNewCardsAdded;
  Event<> OnCardRemoved;

 private:
  std::shared_ptr<CardCatalogue> _catalogue;
};
}  // namespace game
