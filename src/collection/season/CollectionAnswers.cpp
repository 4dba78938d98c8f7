// What the collection tells its server, and what it makes of the answers.
#include "collection/season/CollectionAnswers.h"

#include "backend/GameBackendService.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/ducks/DuckChestService.h"
#include "collection/season/AlbumMemory.h"
#include "collection/season/CollectionService.h"
#include "foundation/logging/LogManager.h"

namespace game {
using enum CollectionResponseStatus;

namespace {
// Puts the album together from two stores: the cards from the card service, the rest from `meta`.
// The cards are fetched without a season id, so `meta` has to be the entry they belong to.
CollectionAlbum AlbumOf(const CollectionMetaEntity& meta) {
  return {.Cards = CollectionCardService::GetAllOwnedCards(),
          .Ducks = meta.ZombieDuckCounter,
          .PityPackCounter = meta.PityPackCounter,
          .Stage = meta.PrestigeCounter,
          .IsWaitingForTutorial = meta.IsWaitingForTutorial,
          .IsCompleted = meta.IsCollectionCompleted,
          .IsFinished = meta.IsFinished,
          .HasSeenStartDialog = meta.HasSeenStartDialog,
          .RemainingCardSendLimit = meta.RemainingCardSendLimit,
          .CardSendLimitWindowStartedAt = meta.CardSendLimitWindowStartedAt};
}
// Counterpart of AlbumOf above. The cards are replaced in their store at once, but `meta` is
// changed only in memory, so the caller still has to write it. A new album field needs a line in
// both functions, in StateOf and in the AlbumOf for messages.
void Store(const CollectionAlbum& album, CollectionMetaEntity& meta) {
  CollectionCardDao::Instance().ReplaceAllCards(album.Cards);
  meta.ZombieDuckCounter = album.Ducks;
  meta.PityPackCounter = album.PityPackCounter;
  // std::exchange stores the new stage and returns the old one. Going from 0 to 1 clears the sets
  // whose animation is still to be seen, since they belong to the old stage; with an unchanged
  // stage they stay.
  if (std::exchange(meta.PrestigeCounter, album.Stage) != album.Stage) meta.CompletedButNotSeenAnimationSetIds = 0;
  meta.IsWaitingForTutorial = album.IsWaitingForTutorial;
  meta.IsCollectionCompleted = album.IsCompleted;
  meta.IsFinished = album.IsFinished;
  meta.HasSeenStartDialog = album.HasSeenStartDialog;
  meta.RemainingCardSendLimit = album.RemainingCardSendLimit;
  meta.CardSendLimitWindowStartedAt = album.CardSendLimitWindowStartedAt;
}
}  // namespace

pb::SetCollectionInfoMessage StateOf(int collectionId, const CollectionAlbum& album) {
  pb::SetCollectionInfoMessage state;
  state.set_collectionid(collectionId);
  state.set_cards(album.CardsText());
  state.set_remainingcardsendlimit(album.RemainingCardSendLimit);
  state.set_cardsendlimitwindowstartedat(album.CardSendLimitWindowStartedAt);
  state.set_pitypackcounter(album.PityPackCounter);
  state.set_iswaitingfortutorial(album.IsWaitingForTutorial);
  state.set_prestigecounter(album.Stage);
  state.set_zombieduckcounter(album.Ducks);
  state.set_iscollectioncompleted(album.IsCompleted);
  state.set_isfinished(album.IsFinished);
  state.set_hasseenstartdialog(album.HasSeenStartDialog);
  return state;
}

void CollectionService::Join() {
  if (_season) GameBackendService::Instance().Send(std::make_shared<JoinCollectionInfoCommand>(_season->Id));
}
void CollectionService::GetInfo() {
  if (_meta) GameBackendService::Instance().Send(std::make_shared<GetCollectionInfoCommand>(_meta->Id));
}
// Sends the whole album, not a difference, and reads it back from the stores, so changes must be
// stored first. Needs `_meta`.
void CollectionService::SendState() {
  auto state = StateOf(_meta->Id, AlbumOf(*_meta));
  // Claimed trades are not part of the album, so StateOf does not know them and they are added
  // here.
  for (const int64_t trade : AlbumMemory::ClaimedTrades()) state.add_tradeidstoconsume(trade);
  GameBackendService::Instance().Send(std::make_shared<SetCollectionInfoCommand>(state));
}
// Gives -1 instead of the stored number if this season has no entry or another device has
// overtaken this one. The commands ask for it when their request is filled.
int CollectionService::GetMostRecentSyncId(int64_t collectionId) {
  const Meta meta = CollectionMetaDao::Instance().GetMetaEntity(int(collectionId));
  return meta && !SetCollectionInfoCommand::IsOvertaken(collectionId) ? meta->SyncId : -1;
}

// Sorts the answers of all three commands. A refusal changes nothing, a player who has not joined
// joins again, and a success only renews the sync id. What remains brings an album of the server,
// which is checked and then goes to TakeOver.
void CollectionService::OnAnswer(CollectionResponseStatus status, const pb::CollectionInfoMeta* info, int syncId) {
  if (status == Refused) return;
  if (status == NotJoined) {
    AlbumMemory::Forget();
    return Join();
  }
  const int id = info ? int(info->collectionid()) : 0;
  const Meta known = CollectionMetaDao::Instance().GetMetaEntity(id);
  if (status == Success) {
    if (!known) return;
    known->SyncId = syncId;
    CollectionMetaDao::Instance().UpdateEntity(known);
    return;
  }
  // An album that cannot be read changes nothing.
  const CollectionAlbum server = info ? game::AlbumOf(*info) : CollectionAlbum();
  // Turns away an answer without info, for a season that is not stored or for one with a lower id
  // than the current one. Card text that yields no cards counts as unreadable, whereas empty text
  // is a valid empty album.
  if (!info || !CollectionFeatureDao::Instance().FindByPrimaryKey(id) || id < CurrentCollectionId() ||
      (server.Cards.empty() && !info->cards().empty()))
    return LogManager::LogWarning(LogTag::Collection,
                                  "Cannot process meta data: received feature id: {}, current feature id: {}", id,
                                  CurrentCollectionId());
  if (status == NeedFeatureFullSync)
    LogManager::LogWarning(LogTag::Collection,
                           "Received collection full sync request from backend. Resetting feature.");
  TakeOver(id, server, syncId);
}

// Merges three albums: the one the server last accepted, ours and the server's. The accepted one
// shows which side has changed something since. The result is stored, and sent back if the server
// lacks part of it.
void CollectionService::TakeOver(int id, const CollectionAlbum& server, int syncId) {
  auto& metas = CollectionMetaDao::Instance();
  // Another phone was faster: what this one has won alone gives way, cards as well as prizes.
  const bool isOvertaken = SetCollectionInfoCommand::IsOvertaken(id);
  const Meta known = metas.GetMetaEntity(id);
  const Meta meta = known ? known : std::make_shared<CollectionMetaEntity>(CollectionMetaEntity{.Id = id});
  // Without an entry of our own, the server's album stands in for ours, so the merge finds nothing
  // of ours to add.
  const CollectionAlbum ours = known ? AlbumOf(*known) : server;
  // If nobody knows what the server had accepted, the player gets the most of both albums.
  const auto accepted = AlbumMemory::FindAccepted(id, server).value_or(CollectionAlbum::LeastOf(ours, server));
  const CollectionAlbum joined = isOvertaken ? server : CollectionAlbum::Join(accepted, ours, server);
  // The order matters: `_meta` and the stores must hold the merged album before SendState reads
  // them, and the trades of an overtaken device must be forgotten before SendState would add them.
  metas.Write([&] {
    _season = CollectionFeatureDao::Instance().FindByPrimaryKey(id);
    _meta = meta;
    meta->SyncId = syncId;
    Store(joined, *meta);
    if (isOvertaken) {
      SetCollectionInfoCommand::SettleOvertaking(id);
      AlbumMemory::ForgetClaimedTrades();
    }
    if (isOvertaken || joined.Stage != ours.Stage) ForgetNewCards();
    MarkSets(server.Stage == joined.Stage ? server.Cards : std::map<int, int>(), isOvertaken);
    metas.InsertOrUpdateEntity(meta);
    AlbumMemory::SetAccepted(id, server);
    // Sends only if the server lacks something. If it already has this album and no trades are
    // pending, nothing goes out, which ends the exchange.
    if (joined != server || !AlbumMemory::ClaimedTrades().empty()) SendState();
  });
  ChooseSeason();
  // Nothing on display has changed if the merged album equals ours. A season that had no entry
  // before is always announced.
  if (known && joined == ours) return;
  OnCurrentFeatureChanged();
  DuckChestService::Instance().OnDuckAmountChanged();
}

void CollectionService::OnCardSent(int collectionId, int cardId, int syncId) {
  if (collectionId != CurrentCollectionId() || !_meta)
    return LogManager::LogWarning(LogTag::Collection,
                                  "Cannot process meta data after card sent: received feature id: {}, current feature "
                                  "id: {}",
                                  collectionId, CurrentCollectionId());
  // Has to be read before RemoveCard lowers the amount. With 2 copies a spare one goes and
  // OnCardRemoved follows below; with 1 it does not.
  const bool wasDouble = CollectionCardService::Instance().GetCardAmount(cardId) > 1;
  Change([&](CollectionMetaEntity& meta) {
    meta.SyncId = syncId;
    // The server has removed the card, too, so it also goes from the album that the server has accepted.
    if (auto accepted = AlbumMemory::GetAccepted(collectionId)) {
      // Two copies become one, and a last copy is erased so that no card stays with an amount of
      // 0. If the card were left in here, the next merge would start from an album the server no
      // longer has.
      if (const auto card = accepted->Cards.find(cardId); card != accepted->Cards.end() && --card->second == 0)
        accepted->Cards.erase(card);
      AlbumMemory::SetAccepted(collectionId, *accepted);
    }
    CollectionCardService::Instance().RemoveCard(cardId);
  });
  if (wasDouble) CollectionCardService::Instance().OnCardRemoved();
}
}  // namespace game
