#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "collection/cards/CardCatalogue.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
// A card that somebody has sent to the player.
struct ReceivedCard {
  int64_t SenderId = 0;
  int64_t TradeId = 0;  // the server's number for it; 0 for those that the helpers of the game give
  int CardId = 0;
  std::string SenderNickname = {};
  ProfileViewModel SenderProfile = {};
  bool IsNewCard = false;
};

// A card that the player gives away.
struct CardSendDatum {
  int64_t ReceiverUserId = 0, CollectionId = 0;
  int CardId = 0;
  bool IsRequested = false;             // the receiver has asked for it
  int64_t RequestMessageTimestamp = 0;  // in the chat
};

// Cards that players give to each other: each may send a few in 24 hours, counted from the first one.
class CollectionTradeService {
 public:
  // How many cards the player may still send. After 24 hours the full limit is available again, which this stores.
  static int GetRemainingTradeLimit();
  // The second in which he may send all of them again; 0 while he still may.
  static int64_t GetTradeResetTime();
  // The player has sent a card.
  static void CountSentCard();

  // Puts received cards into the album, without those that are there already. Returns them as they are shown, new ones
  // first, with what they have completed.
  struct Claimed {
    std::vector<ReceivedCard> Cards = {};
    std::vector<SetId> CompletedSets = {};
    bool IsAlbumFull = false;
    int Ducks = 0;  // for second cards; they are counted when they have flown to the counter
  };
  static Claimed ClaimReceivedCards(const std::vector<ReceivedCard>& cards);
};
}  // namespace game
