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
  int64_t TradeId = 0;  // the server's number for it
  int CardId = 0;
  std::string SenderNickname = {};
  ProfileViewModel SenderProfile = {};
  bool IsNewCard = false;
};

// Cards that players give to each other: each may send a few in 24 hours, counted from the first one.
class CollectionTradeService {
 public:
  // How many the player may still send. After 24 hours all of them again, which is stored.
  static int GetRemainingTradeLimit();
  // The second in which he may send all of them again; 0 while he still may.
  static int64_t GetTradeResetTime();
  // He has sent one.
  static void CountSentCard();

  // Puts received cards into the album. Returns what they have completed. Those that are there already stay out.
  struct Completed {
    std::vector<SetId> Sets = {};
    bool IsAlbumFull = false;
  };
  static Completed ClaimReceivedCards(const std::vector<ReceivedCard>& cards);
};
}  // namespace game
