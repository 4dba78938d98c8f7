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
// What the server last had from this device before it came to `server`. If a state that was sent has the same cards as
// `server`, it is that one, and only its answer was lost. Otherwise it is the accepted one.
std::optional<CollectionAlbum> FindAccepted(int collectionId, const CollectionAlbum& server);

// Trades whose cards are in the album already. Each report names them until one is accepted, so that the server does
// not deliver the cards again.
std::vector<int64_t> ClaimedTrades();
void AddClaimedTrades(const std::vector<int64_t>& trades);
void ForgetClaimedTrades();
}  // namespace AlbumMemory
}  // namespace game
