#include "collection/trade/CollectionTradeService.h"

#include <algorithm>

#include "collection/cards/CollectionCardService.h"
#include "collection/season/AlbumMemory.h"
#include "collection/season/CollectionAnalytics.h"
#include "collection/season/CollectionService.h"
#include "foundation/logging/LogManager.h"
#include "player/TimeService.h"

namespace game {
static CollectionService& Season() {
  return CollectionService::Instance();
}

int64_t CollectionTradeService::GetTradeResetTime() {
  constexpr int64_t day = 24 * 60 * 60;
  const int64_t start = Season().CardSendLimitWindowStartedAt();
  return start > 0 ? start + day : 0;
}
int CollectionTradeService::GetRemainingTradeLimit() {
  const int all = Season().DailyCardSendLimit(), left = Season().RemainingCardSendLimit();
  if (left == all || !Season().CanSendCard() || TimeService::Instance().CurrentTimeInSeconds() < GetTradeResetTime())
    return left;
  LogManager::LogInfo(LogTag::Collection,
                      "Collection trade limit has been reset due to daily reset. Current time: {0} / Reset time: {1}",
                      TimeService::Instance().CurrentTimeInSeconds(), GetTradeResetTime());
  Season().Change([&](CollectionMetaEntity& meta) { meta.RemainingCardSendLimit = all; });
  return all;
}
void CollectionTradeService::CountSentCard() {
  const int left = GetRemainingTradeLimit();
  if (left < 1) return;
  Season().Change([&](CollectionMetaEntity& meta) {
    meta.RemainingCardSendLimit = left - 1;
    if (left == Season().DailyCardSendLimit())
      meta.CardSendLimitWindowStartedAt = TimeService::Instance().CurrentTimeInSeconds();
  });
}

auto CollectionTradeService::ClaimReceivedCards(const std::vector<ReceivedCard>& cards) -> Claimed {
  const auto known = AlbumMemory::ClaimedTrades();
  std::vector<int64_t> trades;
  std::vector<ReceivedCard> received;
  for (const ReceivedCard& card : cards) {
    if (card.TradeId != 0) {
      if (std::ranges::count(known, card.TradeId) + std::ranges::count(trades, card.TradeId) > 0) continue;
      trades.push_back(card.TradeId);
    }
    // A card that the season does not have is only taken off the server's list.
    if (CollectionCardService::GetCardDatumById(card.CardId)) received.push_back(card);
  }
  std::vector<int> ids;
  for (const ReceivedCard& card : received) ids.push_back(card.CardId);
  CollectionCardService::AddCardResult added;
  Season().Change([&](auto&) {
    AlbumMemory::AddClaimedTrades(trades);
    added = CollectionCardService::Instance().AddCards(ids);
  });

  Claimed claimed{.IsAlbumFull = added.IsAlbumFull, .Ducks = added.DucksAdded};
  for (const auto& set : added.CompletedSets) {
    claimed.CompletedSets.emplace_back(set.Id);
    GameAnalytics::SendCollectionSetComplete(SetId(set.Id), false, ids);
  }
  for (size_t i = 0; i < received.size(); ++i) {
    received[i].IsNewCard = added.Cards[i].IsNew;
    if (received[i].TradeId != 0)
      GameAnalytics::SendCollectionCardReceive(received[i].CardId, received[i].SenderId, received[i].IsNewCard);
    claimed.Cards.insert(received[i].IsNewCard ? claimed.Cards.begin() : claimed.Cards.end(), received[i]);
  }
  return claimed;
}
}  // namespace game
