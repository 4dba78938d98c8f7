#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "foundation/Namespace.h"

namespace game {
// How far a player is in a season, as the server keeps it too.
struct CollectionAlbum {
  std::map<int, int> Cards = {};  // how many he has of each
  int Ducks = 0;                  // beside those that his second cards are worth
  int PityPackCounter = 0;
  int Stage = 0;
  bool IsWaitingForTutorial = false, IsCompleted = false, IsFinished = false, HasSeenStartDialog = false;
  int RemainingCardSendLimit = 0;
  int64_t CardSendLimitWindowStartedAt = 0;
  bool operator==(const CollectionAlbum&) const = default;

  // "101:1,205:3". ReadCards leaves out what is no card.
  std::string CardsText() const;
  static std::map<int, int> ReadCards(std::string_view text);
  // Cards and ducks are the same, whatever else differs.
  bool HasSameCards(const CollectionAlbum& other) const {
    return Stage == other.Stage && Ducks == other.Ducks && Cards == other.Cards;
  }

  // Two devices of a player have gone on apart, and neither shall lose anything: what `ours` has won and spent since
  // the server `accepted` it comes on top of what the server has now.
  static CollectionAlbum Join(const CollectionAlbum& accepted, const CollectionAlbum& ours,
                              const CollectionAlbum& server);
  // To be used as `accepted` if that is unknown: with the least of both, Join gives the most of both.
  static CollectionAlbum LeastOf(const CollectionAlbum& ours, const CollectionAlbum& server);
};
}  // namespace game
