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
  // At home, whenever the game wakes, and when somebody says that he has sent one.
  void TryGetReceivedCards();

 private:
  static void OnCardsReceived(const std::vector<ReceivedCard>& cards);
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
