/*
 * Reads the album out of any message with matching accessors, so several message types share one
 * conversion, and declares the way back into the message that sets the state.
 */
#pragma once
#include <algorithm>

#include "collection/season/CollectionAlbum.h"
#include "collection/season/CollectionCommands.h"

// Converts between the messages of the server and the album.
namespace game {
template <class Message>
CollectionAlbum AlbumOf(const Message& message) {
  constexpr int mostDucks = 100'000'000;
  // Numbers from outside are forced into range: a stage of 7 becomes 1, one of -3 becomes 0, and
  // 250,000,000 ducks become 100,000,000. Counters and limits below 0 become 0.
  return {.Cards = CollectionAlbum::ReadCards(message.cards()),
          .Ducks = std::clamp(int(message.zombieduckcounter()), 0, mostDucks),
          .PityPackCounter = std::max(int(message.pitypackcounter()), 0),
          .Stage = std::clamp(int(message.prestigecounter()), 0, 1),
          .IsWaitingForTutorial = message.iswaitingfortutorial(),
          .IsCompleted = message.iscollectioncompleted(),
          .IsFinished = message.isfinished(),
          .HasSeenStartDialog = message.hasseenstartdialog(),
          .RemainingCardSendLimit = std::max(int(message.remainingcardsendlimit()), 0),
          .CardSendLimitWindowStartedAt = message.cardsendlimitwindowstartedat()};
}
pb::SetCollectionInfoMessage StateOf(int collectionId, const CollectionAlbum& album);
}  // namespace game
