#pragma once
#include "analytics/attribution/AppsFlyerService.h"
#include "database/dao/AppsFlyerEventDao.h"

namespace game {
// Sends attribution events through the kit of the device, through the game server, or both, as the server wishes.
// Events of levels wait until the server has the inventory that the level has brought. Waiting events are stored, and
// survive a restart.
class AppsFlyerEventSenderService final
    : public Service<AppsFlyerEventSenderService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void EnqueueEvent(const AppsFlyerService::Event& event);
  // Deletes events that the server has taken.
  void ClearCompletedS2SEvents(const std::vector<int>& ids);

 private:
  void ListenToInventory();
  void SendAllLevelEvents();

  Subscription _inventorySynced, _scopeCreated, _synced;
};
}  // namespace game
