#pragma once
#include <map>

#include "player/ClaimService.h"

namespace game {
// What came out of a card pack or wild card.
struct CollectionPackOpeningResult {
  struct Card {
    int Id = 0;
    bool IsNew = false;  // the player had none before
    bool operator==(const Card&) const = default;
  };
  struct CompletedSet {
    int Id = 0;
    int CardsBefore = 0;  // how many the player had of the set before this pack
    bool operator==(const CompletedSet&) const = default;
  };
  InventoryType Pack{};
  std::vector<Card> Cards = {};
  std::vector<CompletedSet> CompletedSets = {};
  bool IsAlbumFull = false;  // it brought the last card that was missing
};

// What all features know of the card collection: whether packs can be won, and what came out of them. The collection
// fills this in; without it, and between two seasons, there are no packs to win, and those that come all the same are
// kept until somebody can open them.
//
// Packs are opened in the write that grants them, and shown later. Until then what came out of them waits here under
// the reason of their claim, so that nobody has to carry it from a claim to its reward flow.
class CardPacks final : public Service<CardPacks, ServiceScopeType::ApplicationScope> {
 public:
  using Results = std::vector<CollectionPackOpeningResult>;

  // Whether packs may be offered and given now.
  bool CanBeWon() const { return _season.CanBeWon; }
  // 0 for what is no pack of the present season.
  int CardsIn(InventoryType pack) const;
  // Raised when one of these answers has changed.
  Event<> Changed;

  // Opens the packs among these rewards, wild cards first. For ClaimService, inside its write.
  void Open(std::span<const RewardData> rewards, const std::optional<ClaimReason>& reason);
  // What came out of the packs of all claims with this ClaimReasonType, in the order in which it is shown.
  const Results& Opened(const std::string& claim) const;
  // Returns and removes them when their show begins, so that each pack is shown only once.
  Results TakeOpened(const std::string& claim);
  // Called when nobody is left to show them: they wait with the owed ones then. False if all have been shown.
  bool LeaveOpened(const std::string& claim);
  // Called when the home screen closes: the next one shows all that this one has not.
  void LeaveAllOpened();

  // Opens packs that were won while no season could open them. What comes out waits under the claim OwedPacks.
  void OpenOwed();
  static constexpr const char* OwedPacks = "OwedPacks";

  // Set by the collection whenever it may have changed.
  struct Season {
    bool CanBeWon = false;
    std::map<InventoryType, int> CardsIn = {};  // for each kind of pack
    bool operator==(const Season&) const = default;
  };
  void SetSeason(Season season);
  // Adds the cards of these packs to the album, in this order and in a Write of its own, and hands over a result for
  // each when all is done. Packs without a result are owed.
  using Opener = Callback<std::span<const InventoryType>, const std::optional<ClaimReason>&, Results&>;
  // Called once, when the collection is set up.
  void SetOpener(Opener opener) { _opener = std::move(opener); }

 private:
  Season _season;
  Opener _opener;
};
}  // namespace game
