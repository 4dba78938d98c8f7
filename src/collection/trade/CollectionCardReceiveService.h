#pragma once
#include "collection/trade/CollectionTradeService.h"
#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// Asks the server for cards that others have sent, and shows them when the player is at home.
class CollectionCardReceiveService final
    : public Service<CollectionCardReceiveService, ServiceScopeType::MainSceneScope> {
 public:
  void Initialize();
  // Called at home, whenever the game wakes, and when the server tells that somebody has sent a card.
  void TryGetReceivedCards();

 private:
  static void OnCardsReceived(const std::vector<ReceivedCard>& cards);
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
