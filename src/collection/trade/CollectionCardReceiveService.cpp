#include "collection/trade/CollectionCardReceiveService.h"

#include <algorithm>

#include "backend/GameBackendService.h"
#include "collection/season/AlbumMemory.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CardTradeCommands.h"
#include "collection/trade/CollectionCardReceivedDialog.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/flow/DialogFlowTask.h"

namespace game {
void CollectionCardReceiveService::Initialize() {
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) {
    if (focused) TryGetReceivedCards();
  }});
  TryGetReceivedCards();
}
void CollectionCardReceiveService::TryGetReceivedCards() {
  const auto& season = CollectionService::Instance();
  if (!season.CanAskForReceivedCards()) return;
  LogManager::LogInfo(LogTag::Collection, "Requesting received cards for collection id {}.",
                      season.CurrentCollectionId());
  GameBackendService::Instance().Send(std::make_shared<GetReceivedCardsCommand>(
      season.CurrentCollectionId(),
      Callback<const std::vector<ReceivedCard>&>{this, [](const auto& cards) { OnCardsReceived(cards); }}));
}
// A later answer takes the place of one that still waits for its turn.
void CollectionCardReceiveService::OnCardsReceived(const std::vector<ReceivedCard>& cards) {
  const auto known = AlbumMemory::ClaimedTrades();
  const bool isAnyNew =
      std::ranges::any_of(cards, [&](const auto& card) { return std::ranges::count(known, card.TradeId) == 0; });
  if (!isAnyNew) return LogManager::LogInfo(LogTag::Collection, "No received cards to process.");
  LogManager::LogInfo(LogTag::Collection, "Adding {} cards to receive.", cards.size());
  const auto show = [cards] {
    LogManager::LogInfo(LogTag::Collection, "Claiming {} received cards.", cards.size());
    CollectionCardReceivedDialog::Open(CollectionTradeService::ClaimReceivedCards(cards));
  };
  const auto isPossible = [] { return CollectionService::Instance().CanSendCard(); };
  DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::CollectionCardsReceived, show, isPossible);
}
}  // namespace game
