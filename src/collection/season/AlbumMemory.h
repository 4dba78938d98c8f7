#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "collection/season/CollectionAlbum.h"

namespace card::protobuf::messages {
class SetCollectionInfoMessage;
}

namespace game {
// Remembers which states of the album were sent to the server, and which one it has certainly accepted. Stored with the
// player's data, because answers get lost and games are ended.
namespace AlbumMemory {
void AddSent(const card::protobuf::messages::SetCollectionInfoMessage& state);
void SetAccepted(const card::protobuf::messages::SetCollectionInfoMessage& state);
void SetAccepted(int collectionId, const CollectionAlbum& album);
// Called when the server has no album of the player any more.
void Forget();
// The album that the server has accepted last, if that is known.
std::optional<CollectionAlbum> GetAccepted(int collectionId);
// The last state of this device that had reached the server when it had the album `server`: one that was sent and has
// the same cards, because then only its answer was lost, or else the accepted one.
std::optional<CollectionAlbum> FindAccepted(int collectionId, const CollectionAlbum& server);

// Trades whose cards are in the album already. Each report names them until one is accepted, so that the server does
// not deliver the cards again.
std::vector<int64_t> ClaimedTrades();
void AddClaimedTrades(const std::vector<int64_t>& trades);
void ForgetClaimedTrades();
}  // namespace AlbumMemory
}  // namespace game
