#pragma once
#include <map>
#include <span>

#include "collection/cards/CardCatalogue.h"
#include "foundation/scopes/Service.h"
#include "player/CardPacks.h"

namespace game {
// The cards of the season, and how many of each the player has.
class CollectionCardService final : public Service<CollectionCardService, ServiceScopeType::ApplicationScope> {
 public:
  // Whether the season's cards are known. They stay so as long as it is played, whatever scene is open.
  static bool IsInitialized();
  // In the order of their ids. Empty until IsInitialized().
  static const std::vector<Card>& AllCards();
  // Null for a card that the season does not have.
  static const Card* GetCardDatumById(int cardId);

  int GetCardAmount(int cardId) const;
  bool IsCardOwned(int cardId) const { return GetCardAmount(cardId) > 0; }
  // How many copies the player has, by card id. Cards that he does not have are left out.
  static std::map<int, int> GetAllOwnedCards();
  int GetNumberOfCardsNeededForSetCompletion(SetId set) const;
  bool CheckAllCardsInSetOwned(SetId set) const { return GetNumberOfCardsNeededForSetCompletion(set) == 0; }
  // False while the cards are unknown.
  static bool AreThereAnyMissingCards();
  // What all but the last copy of each card are worth.
  static int GetDuplicateCardDuckAmount();

  // Missing cards that others can send, by their sets: those first that are nearest to be complete.
  struct AvailableForRequest {
    SetId Set;
    int MissingCardCount = 0;       // golden ones, too
    std::vector<int> CardIds = {};  // common ones, for only these are sent
  };
  static std::vector<AvailableForRequest> GetAvailableForRequestCards();
  static bool AreThereAnyAvailableForRequestCards();

  // Cards that the player did not have before, in the order in which they came.
  Event<const std::vector<int>&> OnNewCardsAdded;
  // A second copy has gone to somebody else.
  Event<> OnCardRemoved;

  // ---- For the collection's own services, inside CollectionService::Change
  struct AddCardResult {
    std::vector<CollectionPackOpeningResult::Card> Cards = {};
    int DucksAdded = 0;
    std::vector<CollectionPackOpeningResult::CompletedSet> CompletedSets = {};
    bool IsAlbumFull = false;  // they brought the last card that was missing
  };
  // Adds one copy of each. The ducks that they bring are delayed until somebody has shown them arriving.
  AddCardResult AddCards(std::span<const int> cardIds);
  void RemoveCard(int cardId);
  static void RemoveAllCards();
};
}  // namespace game
