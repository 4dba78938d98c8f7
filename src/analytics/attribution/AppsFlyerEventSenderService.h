#pragma once
#include "analytics/attribution/AppsFlyerService.h"
#include "database/dao/AppsFlyerEventDao.h"

namespace game {
// Brings attribution events on their ways: through the kit of the device, through the game server, or both, as the
// server wishes. Events of levels wait until the server has the inventory that the level has brought. What waits is
// stored, and outlives the game.
class AppsFlyerEventSenderService final
    : public Service<AppsFlyerEventSenderService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void EnqueueEvent(const AppsFlyerService::Event& event);
  // The server has these.
  void ClearCompletedS2SEvents(const std::vector<int>& ids);

 private:
  void ListenToInventory();
  void SendAllLevelEvents();

  Subscription _inventorySynced, _scopeCreated, _synced;
};
}  // namespace game
