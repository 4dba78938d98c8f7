#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "collection/season/CollectionAlbum.h"

namespace card::protobuf::messages {
class SetCollectionInfoMessage;
}

namespace game {
// What the server has been told of the album, and what it has certainly heard. Kept with the player's data, because
// answers get lost and games are ended.
namespace AlbumMemory {
void AddSent(const card::protobuf::messages::SetCollectionInfoMessage& state);
void SetAccepted(const card::protobuf::messages::SetCollectionInfoMessage& state);
void SetAccepted(int collectionId, const CollectionAlbum& album);
// The server knows nothing of the player any more.
void Forget();
// None where nobody knows.
std::optional<CollectionAlbum> GetAccepted(int collectionId);
// What the server had of us when it came to have `server`, which is the state that was sent last where only its answer
// was lost.
std::optional<CollectionAlbum> FindAccepted(int collectionId, const CollectionAlbum& server);

// Cards from others that are in the album already. Each report tells them until one is accepted, lest the server
// delivers them again.
std::vector<int64_t> ClaimedTrades();
void AddClaimedTrades(const std::vector<int64_t>& trades);
void ForgetClaimedTrades();
}  // namespace AlbumMemory
}  // namespace game
