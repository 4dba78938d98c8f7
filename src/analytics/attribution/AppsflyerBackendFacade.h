#pragma once
#include <memory>
#include <set>

#include "backend/CommandGroup.h"
#include "database/dao/AppsFlyerEventDao.h"
#include "foundation/scopes/Service.h"

namespace game {
// Has the game server pass attribution events on. It can do so only when it knows the device, which needs an
// advertising id; until then the events wait.
class AppsflyerBackendFacade final : public Service<AppsflyerBackendFacade, ServiceScopeType::ApplicationScope> {
 public:
  // Tells the server of the device with these commands, or as soon as it can be told.
  void TryAddUpdateDeviceMetadataCommand(CommandList& commands);
  void TrySendUpdateDeviceMetadataCommand();
  void OnDeviceMetadataUpdated();

  // None is sent a second time while the server has not answered.
  void SendEvents(const AppsFlyerEventDao::Rows& events);

 private:
  std::shared_ptr<Command> TryGetDeviceMetadataUpdateCommand();

  std::set<int> _eventsBeingSent;
  AppsFlyerEventDao::Rows _pendingEvents;
  bool _isDeviceMetadataValid = false;
  Subscription _advertisingIdUpdated;
};
}  // namespace game
